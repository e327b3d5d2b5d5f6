// A growing ring over what this camera has drawn so far. Inside it, the hue of all colours is rotated.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
#include Hue
uniform sampler2D _GrabTexture;
uniform float _Hue;

// The side of the whole square and the radius of the ring, in units
uniform float _Size;
uniform float _Radius;
void main()
{
    float away = length(floor((uv - 0.5) * _Size) + 0.5);
    if (away > _Radius) discard;
    vec4 c = straight(texture(_GrabTexture, gl_FragCoord.xy / vec2(textureSize(_GrabTexture, 0))));
    result = multiplied(away > _Radius - 3.0 ? tint : vec4(turned(c.rgb, _Hue), c.a));
}
#endif
