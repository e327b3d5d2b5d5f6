// Adds the glow to the image, or blends it like a second light with _Screened. _Param0 is the strength of the two glows, _Param1 their
// colour.

#switch _Screened
#switch _TwoGlows

#ifdef FRAGMENT
uniform sampler2D _MediumBloom;
uniform sampler2D _LargeBloom;
uniform vec4 _Param0;
uniform vec4 _Param1;
void main()
{
    vec4 c = picture(uv);
    vec3 glow = texture(_MediumBloom, uv).rgb * _Param0.x;
#ifdef WITH_TwoGlows
    glow += texture(_LargeBloom, uv).rgb * _Param0.y;
#endif
    // The glow is limited, so that bright things and dark lines stay visible under it.
    glow *= _Param1.rgb;
    glow = sign(glow) * (1.0 - exp(-abs(glow))) * (0.45 + 0.55 * lightness(c.rgb));
    // White things take on the colour of the glow, or a blue one would leave them white.
    float strongest = max(_Param1.r, max(_Param1.g, _Param1.b));
    c.rgb *= mix(vec3(1.0), _Param1.rgb / max(strongest, 0.001), 0.35 * clamp(max(glow.r, max(glow.g, glow.b)), 0.0, 1.0));
#ifdef WITH_Screened
    vec3 sum = 1.0 - (1.0 - c.rgb) * (1.0 - min(glow, 1.0));
#else
    vec3 sum = c.rgb + glow * (1.0 - 0.7 * c.rgb);
#endif
    float a = max(c.a, min(max(glow.r, max(glow.g, glow.b)), 1.0));
    result = vec4(clamp(sum, vec3(0.0), vec3(a)), a);
}
#endif
