// Wisps of smoke that drift over another texture, or over a frame in it (_Reference_ST), in whole pixels of that texture.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
#include Noise
uniform float _TimeU;
uniform sampler2D _Reference;
uniform vec4 _Reference_ST = vec4(1.0, 1.0, 0.0, 0.0);
uniform vec4 _Speed = vec4(0.0, 0.25, 0.0, 0.0);
uniform float _Opacity = 1.0;
void main()
{
    vec2 size = vec2(textureSize(_Reference, 0)) * _Reference_ST.xy;
    vec2 at = (floor(uv * size) + 0.5) / size;
    float covered = step(0.5, texture(_Reference, at * _Reference_ST.xy + _Reference_ST.zw).a);
    float wisp = step(0.62, softNoise(at * vec2(3.0, 6.0) - _TimeU * _Speed.xy * 6.0));
    result = multiplied(vec4(1.0, 1.0, 1.0, covered * wisp) * tint) * _Opacity;
}
#endif
