// Rows of the picture that appear one after another, each a little farther down.

#ifdef FRAGMENT
uniform float _Rows;
uniform float _Shown;
void main()
{
    float row = floor((1.0 - uv.y) * _Rows);
    result = row < _Shown ? picture(vec2(uv.x, 1.0 - fract((1.0 - uv.y) * _Rows))) : vec4(0.0);
}
#endif
