// Changes each channel by a curve with three points: for black, for grey and for white.

#ifdef FRAGMENT
uniform vec4 _Black;
uniform vec4 _Middle;
uniform vec4 _White;
uniform float _Saturation;
void main()
{
    vec4 c = straight(picture(uv));
    vec3 low = mix(_Black.rgb, _Middle.rgb, c.rgb * 2.0);
    vec3 high = mix(_Middle.rgb, _White.rgb, c.rgb * 2.0 - 1.0);
    c.rgb = mix(low, high, step(0.5, c.rgb));
    result = multiplied(vec4(mix(vec3(lightness(c.rgb)), c.rgb, _Saturation), c.a));
}
#endif
