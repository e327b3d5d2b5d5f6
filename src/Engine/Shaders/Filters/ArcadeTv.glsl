// A tube in an arcade: stripes of colour, lines that jump.

#ifdef FRAGMENT
#include Noise
uniform float _Value;
uniform float _Value2;
uniform float _Value3;
uniform float _Value4;
void main()
{
    float jump = step(0.985, noise(vec2(floor(uv.y * 40.0 / max(_Value, 0.01)), floor(_Time * 20.0 * _Value2))));
    vec4 c = picture(vec2(uv.x + jump * 0.01 * _Value, uv.y));
    float cell = mod(floor(uv.x * _ScreenResolution.x), 3.0);
    vec3 stripe = vec3(cell == 0.0 ? 1.25 : 0.85, cell == 1.0 ? 1.25 : 0.85, cell == 2.0 ? 1.25 : 0.85);
    vec3 lit = (c.rgb - 0.5 * c.a) * _Value3 + 0.5 * c.a;
    result = vec4(clamp(mix(c.rgb, lit * stripe, _Value4), vec3(0.0), vec3(c.a)), c.a);
}
#endif
