// The grain of a film, as large as a unit.

#ifdef FRAGMENT
#include Noise
uniform float _Strength;
void main()
{
    vec4 c = picture(uv);
    float grain = noise(floor(uv * vec2(352.0, 198.0)) + floor(_Time * 24.0) * 61.0) - 0.5;
    result = vec4(clamp(c.rgb + grain * _Strength / 64.0 * c.a, vec3(0.0), vec3(c.a)), c.a);
}
#endif
