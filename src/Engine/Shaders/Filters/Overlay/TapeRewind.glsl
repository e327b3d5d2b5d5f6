// The look of a video tape that is rewound, with moving bands of noise.

#ifdef FRAGMENT
#include Noise
uniform float _Strength;
void main()
{
    float line = floor(uv.y * 99.0);
    float band = smoothstep(0.75, 1.0, sin((uv.y * 2.2 + _Time * 1.7) * 6.2831853));
    float shift = (noise(vec2(line, floor(_Time * 30.0))) - 0.5) * (0.02 + band * 0.14) * _Strength;
    vec4 c = picture(fract(uv + whole(vec2(shift, 0.0))));
    float snow = band * step(0.72, noise(vec2(floor(uv.x * 70.0) + floor(_Time * 30.0) * 7.0, line)));
    result = vec4(mix(c.rgb, vec3(c.a), snow * _Strength * 0.8), c.a);
}
#endif
