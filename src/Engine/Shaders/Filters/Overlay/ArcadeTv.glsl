// An old tube screen. Each unit has three coloured stripes above a dark line, and some lines jump.

#ifdef FRAGMENT
#include Noise
uniform float _Value;
uniform float _Value2;
uniform float _Value3;
uniform float _Value4;
void main()
{
    float jump = step(0.985, noise(vec2(floor(uv.y * 40.0 / max(_Value, 0.01)), floor(_Time * 20.0 * _Value2))));
    vec4 c = picture(uv + whole(vec2(jump * 0.01 * _Value * min(_Value4, 1.0), 0.0)));
    // The stripes are waves without hard edges, so that the three colours have the same weight at every window size.
    vec2 inside = fract(uv * units);
    vec3 stripe = 1.0 + 0.3 * cos((inside.x - vec3(1.0, 3.0, 5.0) / 6.0) * 6.2831853) * step(1.5 * units.x, _ScreenResolution.x);
    vec3 lit = ((c.rgb - 0.5 * c.a) * _Value3 + 0.5 * c.a) * stripe * (inside.y < 0.3 ? 0.75 : 1.08);
    result = vec4(clamp(mix(c.rgb, lit, _Value4), vec3(0.0), vec3(c.a)), c.a);
}
#endif
