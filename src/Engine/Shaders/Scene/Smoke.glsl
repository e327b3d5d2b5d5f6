// Smoke in the shape of another texture, or of a frame in it (_Reference_ST). It wavers and thins out towards the top.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
#include Noise
uniform float _TimeU;
uniform sampler2D _Reference;
uniform vec4 _Reference_ST = vec4(1.0, 1.0, 0.0, 0.0);
uniform float _Opacity = 1.0;
void main()
{
    vec2 waver = vec2(softNoise(vec2(uv.x * 3.0, uv.y * 6.0 - _TimeU * 2.0)) - 0.5, 0.0) * uv.y * 0.35;
    vec2 at = clamp(uv + waver, 0.0, 1.0);
    vec4 t = texture(_Reference, at * _Reference_ST.xy + _Reference_ST.zw);
    float thin = softNoise(vec2(uv.x * 8.0, uv.y * 12.0 - _TimeU * 3.0));
    t.a *= step(uv.y * 0.9, thin + 0.2);
    result = multiplied(t * tint) * _Opacity;
}
#endif
