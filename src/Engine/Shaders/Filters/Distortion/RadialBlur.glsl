// Blurs the image in the directions away from a point, but for a band across its middle of half the height _Band.

#switch _PerUnit

#ifdef FRAGMENT
uniform float _Value;
uniform float _Value2;
uniform float _Value3;
uniform float _Value4;
uniform float _Band;
uniform sampler2D _Units;
void main()
{
    vec2 way = (vec2(_Value2, _Value3) - (floor(uv * units) + 0.5) / units) * _Value * _Value4 * smoothstep(_Band, _Band + 0.1, abs(uv.y - 0.5));
#ifdef WITH_PerUnit
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 16; i++) sum += picture(uv + whole(way * float(i) / 15.0));
    result = sum / 16.0;
#else
    vec2 far = abs(way * units);
    result = max(far.x, far.y) < 0.5 ? picture(uv) : texture(_Units, uv);
#endif
}
#endif
