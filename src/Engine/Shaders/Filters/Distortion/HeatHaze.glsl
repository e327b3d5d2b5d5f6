// Distorts the image like rising hot air.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    vec2 at = floor(uv * units) / 26.0;
    vec2 bend = vec2(sin(at.y * 3.1 - _Time * 3.3) + sin(at.y * 7.3 - _Time * 5.7 + at.x), cos(at.x * 2.7 + at.y - _Time * 2.9));
    result = picture(uv + whole(bend * _Strength * 0.05));
}
#endif
