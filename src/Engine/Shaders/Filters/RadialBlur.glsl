// Streaks that run away from a point.

#ifdef FRAGMENT
uniform float _Value;
uniform float _Value2;
uniform float _Value3;
uniform float _Value4;
void main()
{
    vec2 way = (vec2(_Value2, _Value3) - (floor(uv * units) + 0.5) / units) * _Value * _Value4;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 16; i++) sum += picture(uv + whole(way * float(i) / 15.0));
    result = sum / 16.0;
}
#endif
