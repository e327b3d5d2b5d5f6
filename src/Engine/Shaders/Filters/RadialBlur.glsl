// Streaks that run away from a point.

#ifdef FRAGMENT
uniform float _Value;
uniform float _Value2;
uniform float _Value3;
uniform float _Value4;
void main()
{
    vec2 way = (vec2(_Value2, _Value3) - uv) * _Value * _Value4;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 12; i++) sum += picture(uv + way * float(i) / 11.0);
    result = sum / 12.0;
}
#endif
