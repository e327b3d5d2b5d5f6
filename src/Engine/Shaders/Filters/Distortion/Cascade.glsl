// An image that got stuck while loading. Below the shown share, its last row is repeated.

#ifdef FRAGMENT
uniform float _Rows;
uniform float _Shown;
void main()
{
    float down = (1.0 - uv.y) * _Rows;
    float last = max(ceil(_Shown * _Rows) - 1.0, 0.0);
    result = picture(vec2(uv.x, 1.0 - (min(floor(down), last) + fract(down)) / _Rows));
}
#endif
