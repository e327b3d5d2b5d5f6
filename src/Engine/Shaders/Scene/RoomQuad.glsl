// Draws a room's image on the screen: a grid between four free corners, with a mask and a chroma key.

#switch _UsingMask
#switch _UsingChromaKey
#switch _Wobble
#switch _ColorOverlay
#switch _Glow
#switch _Hue
#switch _Plain
#switch _Shaded

// The place in the room's image
varying vec2 inImage;

#ifdef VERTEX
uniform int _UsingPerspective;
uniform int _SegmentCount = 16;
uniform vec4 _BottomLeft = vec4(-0.5, -0.5, 0.0, 0.0);
uniform vec4 _BottomRight = vec4(0.5, -0.5, 0.0, 0.0);
uniform vec4 _TopLeft = vec4(-0.5, 0.5, 0.0, 0.0);
uniform vec4 _TopRight = vec4(0.5, 0.5, 0.0, 0.0);
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);
uniform float _PosX;
uniform float _PosY;
uniform float _Angle;
uniform float _Scale = 1.0;
uniform float _Opacity = 1.0;

float cross2(vec2 a, vec2 b) { return a.x * b.y - a.y * b.x; }

// A point of the unit square in perspective, as on a tilted wall with these four corners
vec2 onWall(vec2 at)
{
    vec2 bl = _BottomLeft.xy, br = _BottomRight.xy, tl = _TopLeft.xy, tr = _TopRight.xy;
    vec2 right = br - tr, up = tl - tr, skew = bl - br + tr - tl;
    float area = cross2(right, up);
    if (abs(area) > 1e-6)
    {
        float g = cross2(skew, up) / area, h = cross2(right, skew) / area;
        // There is no perspective for corners that fold over. The point is then interpolated between them.
        if (min(min(1.0 + g, 1.0 + h), 1.0 + g + h) > 0.05)
            return ((br - bl + g * br) * at.x + (tl - bl + h * tl) * at.y + bl) / (g * at.x + h * at.y + 1.0);
    }
    return mix(mix(bl, br, at.x), mix(tl, tr, at.x), at.y);
}

void main()
{
    vec3 p = inPosition;
    if (_UsingPerspective != 0) p = vec3(onWall(p.xy / float(_SegmentCount)), 0.0);
    place(p, inUv);
    tint = vec4(tint.rgb * tint.a, tint.a) * _Opacity;

    // The image can be moved, rotated and zoomed within its rectangle.
    vec2 way = (inUv - 0.5) * vec2(16.0 / 9.0, 1.0) / max(abs(_Scale), 0.0001);
    vec2 turn = vec2(cos(_Angle), sin(_Angle));
    way = vec2(way.x * turn.x - way.y * turn.y, way.x * turn.y + way.y * turn.x);
    inImage = (way / vec2(16.0 / 9.0, 1.0) + 0.5 + vec2(_PosX, _PosY)) * _MainTex_ST.xy + _MainTex_ST.zw;
}
#endif

#ifdef FRAGMENT
#ifdef WITH_Glow
#include Shine
#endif
uniform vec4 _BackgroundColor;
uniform sampler2D _MaskTex;
uniform int _InvertMaskAlpha;
uniform vec4 _KeyColor;
uniform float _ColorCutoff;
uniform float _ColorFeathering;
uniform int _Premultiply = 1;
uniform vec4 _ColorOverlay;
uniform float _Wobble;
uniform float _Time;

void main()
{
    vec2 at = inImage;
#ifdef WITH_Wobble
    at.x += sin(at.y * 40.0 + _Time * 6.0) * _Wobble;
#endif

    vec4 t = texture(_MainTex, at);
#ifdef WITH_Glow
    t = shining(t, at);
#endif
#ifdef WITH_Plain
    // Nothing beside the image is seen. Mesa without a graphics card draws that much faster.
    vec4 c = t;
#else
    // Old levels multiplied the colours by alpha twice, and some rely on that darker look.
    vec4 c = _Premultiply != 0 ? t : vec4(t.rgb * t.a, t.a);
    vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
    if (inside.x * inside.y == 0.0) c = multiplied(_BackgroundColor);
#endif
#ifdef WITH_UsingChromaKey
    float other = smoothstep(_ColorCutoff, max(_ColorFeathering, _ColorCutoff + 0.0001), distance(straight(t).rgb, _KeyColor.rgb));
#ifndef WITH_UsingMask
    // Beside a mask, only the mask is inverted.
    if (_InvertMaskAlpha != 0) other = 1.0 - other;
#endif
    c *= other;
#endif
#ifdef WITH_UsingMask
    float mask = texture(_MaskTex, uv).a;
    c *= _InvertMaskAlpha != 0 ? 1.0 - mask : mask;
#endif
#ifdef WITH_ColorOverlay
    c.rgb = mix(c.rgb, _ColorOverlay.rgb * c.a, _ColorOverlay.a);
#endif
#if defined(WITH_Plain) && !defined(WITH_Shaded)
    result = c;
#else
    result = c * tint;
#endif
}
#endif
