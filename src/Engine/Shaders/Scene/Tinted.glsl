// A texture with a tint, another hue and an emission colour.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
#include Hue
uniform vec4 _Tint = vec4(1.0);
uniform vec4 _EmissionColor;
uniform float _Hue;
uniform float _Opacity = 1.0;
uniform vec4 _ColorOverlay;
void main()
{
    vec4 t = sprite(uv) * tint * _Tint;
    if (_Hue != 0.0) t.rgb = turned(t.rgb, _Hue);
    // The emission colour can exceed 1.
    t.rgb = min(mix(t.rgb, _ColorOverlay.rgb, _ColorOverlay.a) + _EmissionColor.rgb, vec3(1.0));
    result = multiplied(t) * _Opacity;
}
#endif
