// Keeps only what is brighter than the threshold (_Param2), and does the first step of the blur with it. Each pixel of the result is as wide
// as three units. Four of their nine units are enough, since the blur mixes it with its neighbours.

#switch _Limited

#ifdef FRAGMENT
#include Glow
uniform float _Param2;
vec4 bright(vec2 at)
{
    vec4 c = picture(at);
    float light = max(c.r, max(c.g, c.b));
    return vec4(c.rgb * max(light - _Param2, 0.0) / max(light, 0.001), c.a);
}
vec4 light(vec2 at)
{
    vec4 d = vec4(1.0 / units, 0.0, 0.0);
    vec4 sum = bright(at + d.xz) + bright(at - d.xz) + bright(at + d.zy) + bright(at - d.zy);
    return sum * vec4(vec3(0.25 / max(1.0 - _Param2, 0.1)), 0.25);
}
void main() { result = spread(units / 3.0); }
#endif
