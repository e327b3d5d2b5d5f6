// Film grain with the size of a unit. It is weaker where the image is black or white.

#ifdef FRAGMENT
#include Noise
uniform float _Strength;
void main()
{
    vec4 c = picture(uv);
    vec2 at = floor(uv * units) + floor(_Time * 24.0) * 61.0;
    float grain = noise(at) + noise(at + 31.0) - 1.0;
    float light = lightness(c.rgb);
    result = vec4(clamp(c.rgb + grain * _Strength / 100.0 * (c.a - abs(light * 2.0 - c.a) * 0.6), vec3(0.0), vec3(c.a)), c.a);
}
#endif
