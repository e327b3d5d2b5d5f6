// The glow over the picture: added, or laid over it like a second light. _Param0 is how much of the two, _Param1 the colour.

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
    // However strong the light: what it falls on can still be seen, bright things as much as dark lines.
    glow *= _Param1.rgb;
    glow = sign(glow) * (1.0 - exp(-abs(glow))) * (0.45 + 0.55 * lightness(c.rgb));
    // White things take the colour of the light too, or a blue one would turn them white.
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
