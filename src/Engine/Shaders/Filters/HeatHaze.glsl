// Air over a hot road.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    vec2 at = uv * vec2(16.0, 9.0);
    vec2 bend = vec2(sin(at.y * 3.1 + _Time * 2.3) + sin(at.y * 7.3 - _Time * 3.7 + at.x), cos(at.x * 2.7 + _Time * 1.9));
    result = picture(uv + bend * _Strength * 0.06);
}
#endif
