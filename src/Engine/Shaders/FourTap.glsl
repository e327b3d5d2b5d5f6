#ifdef FRAGMENT
uniform float _Offset;
void main()
{
    vec2 d = _Offset / _ScreenResolution;
    result = (picture(uv + d) + picture(uv - d) + picture(uv + vec2(d.x, -d.y)) + picture(uv + vec2(-d.x, d.y))) / 4.0;
}
#endif
