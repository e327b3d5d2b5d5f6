// The look of an image with too much compression: blocks lose colours and details, and some are moved.

#ifdef FRAGMENT
#include Noise
uniform float _Strength;
void main()
{
    vec2 unit = floor(uv * units);
    vec2 cell = floor(unit / 8.0);
    float tick = floor(_Time * 6.0) * 17.0;
    vec4 luck = chances(cell + tick);
    float broken = step(luck.x, _Strength * 0.8);
    vec2 slip = floor((luck.yz - 0.5) * 12.0) / units * step(noise(floor(cell / 2.0) + tick), _Strength * 0.12);
    vec4 c = picture(uv + slip);
    vec2 corner = cell * 8.0 / units + slip;
    vec4 mean = (picture(corner + vec2(1.5, 2.5) / units) + picture(corner + vec2(6.5, 1.5) / units)
        + picture(corner + vec2(2.5, 6.5) / units) + picture(corner + vec2(5.5, 5.5) / units)) / 4.0;
    // A wave pattern like the ones that such compression leaves in blocks.
    float light = mix(lightness(c.rgb), lightness(mean.rgb), 0.45);
    light += cos((mod(unit.x, 8.0) + 0.5) * 1.178) * cos((mod(unit.y, 8.0) + 0.5) * 0.785) * 0.06 * _Strength * c.a;
    vec3 coarse = mean.rgb + light - lightness(mean.rgb);
    result = vec4(clamp(mix(c.rgb, coarse, broken * min(0.5 + _Strength * 0.5, 1.0)), vec3(0.0), vec3(c.a)), c.a);
}
#endif
