// How a picture is printed beyond its own colours: one record for each look, read once a corner.

#ifdef LOOKED
flat varying vec4 lookOverlay;
flat varying vec4 lookAdditive;
flat varying vec4 lookBorder;
flat varying vec4 lookPowers;   // opacity, flash, black, greyscale
flat varying vec4 lookTextures; // overlay power, noise power, border's power, border: 0 none, 1 outline, 2 glow, 3 its own sheet
flat varying vec4 lookLight;
flat varying vec4 lookDark;
#endif
#ifdef FRAMED
flat varying vec4 lookBounds;   // what is shown of the texture
flat varying vec4 lookFrame;    // the picture's place in it: lower left and size
flat varying vec4 lookUnit;     // one unit in the texture; whether the picture repeats; whether only its border shows
#endif

#ifdef VERTEX
#ifdef LOOKED
uniform samplerBuffer _Looks;
#endif
void takeLook(int look)
{
#ifdef LOOKED
    int i = look * 10;
    lookOverlay = texelFetch(_Looks, i);
    lookAdditive = texelFetch(_Looks, i + 1);
    lookBorder = texelFetch(_Looks, i + 2);
    lookPowers = texelFetch(_Looks, i + 3);
    lookTextures = texelFetch(_Looks, i + 4);
    lookLight = texelFetch(_Looks, i + 5);
    lookDark = texelFetch(_Looks, i + 6);
#endif
#ifdef FRAMED
    lookBounds = texelFetch(_Looks, i + 7);
    lookFrame = texelFetch(_Looks, i + 8);
    lookUnit = texelFetch(_Looks, i + 9);
#endif
}
#endif

#ifdef FRAGMENT
// Exact white and half grey stand for the two tones of whoever wears the picture; a clear tone leaves them.
vec3 inTones(vec3 c, vec4 light, vec4 dark)
{
    if (light.a > 0.0 && c == vec3(1.0)) return light.rgb;
    return dark.a > 0.0 && all(lessThan(abs(c - 0.50196), vec3(0.002))) ? dark.rgb : c;
}

#ifdef LOOKED
uniform vec4 _DarkTones[4];
#endif

#ifdef FRAMED
uniform sampler2D _OverlayTexture;
uniform sampler2D _NoiseTexture;
uniform sampler2D _BorderTexture;

// What lies outside is clear, though the sheet goes on there.
float inside(vec2 at)
{
    vec2 both = step(lookBounds.xy, at) * step(at, lookBounds.zw);
    return both.x * both.y;
}

// A picture that repeats does so within its frame.
vec2 inSheet(vec2 at) { return lookUnit.z > 0.0 ? lookFrame.xy + mod(at - lookFrame.xy, lookFrame.zw) : at; }

float shape(vec2 at) { return texture(_MainTex, inSheet(at)).a * inside(at); }

// Strength of the border at this point. The loop keeps it free of charge for whoever has none.
float border(vec2 at)
{
    float found = 0.0;
    int rings = lookTextures.w == 1.0 ? 1 : lookTextures.w == 2.0 ? 3 : 0;
    // An outline has no corners, like those that people bring in their own sheets.
    for (int i = 0; i < rings * 8; i += rings == 1 ? 2 : 1)
    {
        int ring = i / 8 + 1;
        float angle = float(i % 8) * 0.78539816;
        vec2 way = vec2(cos(angle), sin(angle));
        // Corners of the ring lie on the diagonal neighbours, whole units away.
        way /= max(abs(way.x), abs(way.y));
        float near = shape(at + way * lookUnit.xy * float(ring));
        found = max(found, near * (rings == 1 ? 1.0 : (4.0 - float(ring)) / 4.0 * lookTextures.z));
    }
    return min(found, 1.0);
}
#endif

#ifdef LOOKED
// The overlay for a colour of this lightness. A look that keeps its lines tells so by the sign of the strength.
vec3 overlaid(float light)
{
    vec3 ink = lookOverlay.rgb;
    if (lookOverlay.a >= 0.0) return ink;
    return light < 0.7 ? ink * (0.3 + light) : mix(ink, vec3(1.0), 1.3 * (light - 0.7));
}
#endif

// A straight colour in, a multiplied one out.
vec4 printed(vec4 t, vec2 at)
{
#ifdef LOOKED
    t = vec4(inTones(t.rgb, lookLight, lookDark), t.a) * tint;
    t.rgb = mix(t.rgb, overlaid(lightness(t.rgb)), abs(lookOverlay.a));
#ifdef FRAMED
    vec2 inFrame = (inSheet(at) - lookFrame.xy) / lookFrame.zw;
    if (lookTextures.x > 0.0)
    {
        vec4 o = texture(_OverlayTexture, inFrame);
        t.rgb = mix(t.rgb, o.rgb, o.a * lookTextures.x);
    }
    if (lookTextures.y > 0.0) t.rgb *= mix(vec3(1.0), texture(_NoiseTexture, inFrame).rgb, lookTextures.y);
#endif
    float light = lightness(t.rgb);
    t.rgb = mix(t.rgb, vec3(light), lookPowers.w);
    t.rgb = mix(t.rgb, _DarkTones[light > 0.785 ? 3 : light > 0.45 ? 2 : light > 0.205 ? 1 : 0].rgb, lookPowers.z);
    t.rgb = mix(t.rgb, vec3(1.0), lookPowers.y);
    t.rgb += lookAdditive.rgb * lookAdditive.a;
    vec4 printedColour = multiplied(t);
#ifdef FRAMED
    if (lookTextures.w > 0.0)
    {
        float b = (lookTextures.w > 2.5 ? min(texture(_BorderTexture, inSheet(at)).a * lookTextures.z, 1.0) : border(at)) * lookBorder.a * tint.a;
        printedColour = printedColour * (1.0 - lookUnit.w) + vec4(lookBorder.rgb * b, b) * (1.0 - printedColour.a);
    }
#endif
    return printedColour * lookPowers.x;
#else
    return multiplied(t * tint);
#endif
}
#endif
