// The sprite look (see SpriteLook.cs). The vertex shader reads its record from the table of looks.

#ifdef LOOKED
flat varying vec4 lookOverlay;
flat varying vec4 lookAdditive;
flat varying vec4 lookBorder;
flat varying vec4 lookPowers;   // opacity, flash, black, greyscale
flat varying vec4 lookTextures; // strength of overlay texture, noise and border; kind of border: 0 none, 1 outline, 2 glow, 3 own sheet
flat varying vec4 lookLight;
flat varying vec4 lookDark;
#endif
#ifdef FRAMED
flat varying vec4 lookBounds;   // visible part of the texture
flat varying vec4 lookFrame;    // frame in the texture: lower left and size
flat varying vec4 lookUnit;     // one unit in the texture
flat varying vec2 lookRepeats;  // how often the frame would fit into the texture; 0 if the sprite doesn't repeat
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
    lookRepeats = lookUnit.z > 0.0 ? 1.0 / lookFrame.zw : vec2(0.0);
#endif
}
#endif

#ifdef FRAGMENT
// Replaces pure white and pure grey by the look's two tones. A transparent tone replaces nothing.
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

// Between two pixels, a point can lie exactly on an edge of the visible part. There, the sheet may already show the next frame.
vec2 edge() { return lookUnit.xy * 0.01; }

// 1 inside of the visible part, 0 outside, where other frames of the sheet may follow
float inside(vec2 at)
{
    vec2 both = step(lookBounds.xy - edge(), at) * step(at, lookBounds.zw - edge());
    return both.x * both.y;
}

// The position in the sheet. A repeating sprite repeats within its frame.
vec2 inSheet(vec2 at)
{
    at = max(at, lookBounds.xy + edge());
    return at - lookFrame.zw * floor((at - lookFrame.xy) * lookRepeats);
}

float shape(vec2 at) { return texture(_MainTex, inSheet(at)).a * inside(at); }

float around(vec2 at, vec2 a, vec2 b) { return max(max(shape(at + a), shape(at - a)), max(shape(at + b), shape(at - b))); }

// The strength of the border at a point. Under what is opaque, and without a border, the loop runs zero times and costs nothing.
float border(vec2 at, float covered)
{
    float found = 0.0;
    int rings = covered >= 1.0 ? 0 : lookTextures.w == 1.0 ? 1 : lookTextures.w == 2.0 ? 3 : 0;
    // Each ring is weaker than the one before, so the loop ends as soon as no further one can be stronger than what was found.
    for (int ring = 1; ring <= rings && found < (rings == 1 ? 1.0 : (4.0 - float(ring)) / 4.0 * lookTextures.z); ring++)
    {
        vec2 away = lookUnit.xy * float(ring);
        float near = around(at, vec2(away.x, 0.0), vec2(0.0, away.y));
        // An outline uses only the four direct neighbours, like the outlines in characters' own sheets. So this runs once or never.
        for (int i = 1; i < rings; i += 2) near = max(near, around(at, away, vec2(away.x, -away.y)));
        found = max(found, near * (rings == 1 ? 1.0 : (4.0 - float(ring)) / 4.0 * lookTextures.z));
    }
    return min(found, 1.0);
}

// The border's strength, from the sprite's own sheet of borders if it has one
float borderAt(vec2 at, float covered)
{
    float found = lookTextures.w > 2.5 ? min(texture(_BorderTexture, inSheet(at)).a * lookTextures.z, 1.0) : border(at, covered);
    return found * lookBorder.a * tint.a;
}

vec4 borderAlone(vec2 at)
{
    float covered = shape(at) * tint.a;
    float b = borderAt(at, covered);
    return vec4(lookBorder.rgb * b, b) * (1.0 - covered) * lookPowers.x;
}
#endif

// The sprite's own picture. With a border the quad is larger than the sprite, and what lies around it in the sheet must not show.
vec4 sprite(vec2 at)
{
#ifdef FRAMED
    vec4 t = picture(inSheet(at));
    if (lookTextures.w > 0.0) t.a *= inside(at);
    return t;
#else
    return picture(at);
#endif
}

#ifdef LOOKED
// The overlay colour for this lightness. A negative strength means that lines stay visible (overlayKeepsLines).
vec3 overlaid(float light)
{
    vec3 ink = lookOverlay.rgb;
    if (lookOverlay.a >= 0.0) return ink;
    return light < 0.7 ? ink * (0.3 + light) : mix(ink, vec3(1.0), 1.3 * (light - 0.7));
}
#endif

// Applies the look. It takes a straight colour and returns a premultiplied one.
vec4 printed(vec4 t, vec2 at)
{
#ifdef LOOKED
    t = vec4(inTones(t.rgb, lookLight, lookDark), t.a) * tint;
    // The dark tones come first: on top of them, a tint keeps its colour.
    float light = lightness(t.rgb);
    t.rgb = mix(t.rgb, _DarkTones[light > 0.785 ? 3 : light > 0.45 ? 2 : light > 0.205 ? 1 : 0].rgb, lookPowers.z);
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
    t.rgb = mix(t.rgb, vec3(lightness(t.rgb)), lookPowers.w);
    t.rgb = mix(t.rgb, vec3(1.0), lookPowers.y);
    t.rgb += lookAdditive.rgb * lookAdditive.a;
    vec4 printedColour = multiplied(t);
#ifdef FRAMED
    if (lookTextures.w > 0.0)
    {
        float b = borderAt(at, printedColour.a);
        printedColour += vec4(lookBorder.rgb * b, b) * (1.0 - printedColour.a);
    }
#endif
    return printedColour * lookPowers.x;
#else
    return multiplied(t * tint);
#endif
}
#endif
