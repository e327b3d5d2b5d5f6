// Adds the glow to an image, or blends it like a second light with _Screened. A single glow comes from the last blur step in its own colour
// and strength; _Param0 says whether it is added or taken away. Of two glows, _Param0 is the strength and _Param1 the colour. _Hue is how
// much the glow changes the colour below it, or a blue one would leave white things white. Image and glow are premultiplied.

// However many pixels the image has for a unit, they all glow alike.
const vec2 cells = vec2(352.0, 198.0);

uniform sampler2D _MediumBloom;
uniform sampler2D _LargeBloom;
uniform vec4 _Param0;
uniform vec4 _Param1;
uniform vec4 _Hue;

vec4 shining(vec4 c, vec2 at)
{
    at = (floor(at * cells) + 0.5) / cells;
    vec4 glow = texture(_MediumBloom, at) * _Param0.x;
#ifdef WITH_TwoGlows
    glow += texture(_LargeBloom, at) * _Param0.y;
    glow.rgb *= _Param1.rgb;
    glow.rgb = sign(glow.rgb) * (1.0 - exp(-abs(glow.rgb)));
    glow.a = max(glow.r, max(glow.g, glow.b));
#endif
    // Dark lines stay visible under the glow.
    glow *= 0.45 + 0.55 * lightness(c.rgb);
#ifdef WITH_Hue
    c.rgb += c.rgb * _Hue.rgb * glow.a;
#endif
#ifdef WITH_Screened
    c.rgb += glow.rgb * (1.0 - c.rgb);
#else
    c.rgb += glow.rgb * (1.0 - 0.9 * c.rgb);
#endif
    c.a = max(c.a, glow.a);
    return min(c, c.aaaa);
}
