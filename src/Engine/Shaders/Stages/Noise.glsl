// A random number from 0 to 1. The same position always gives the same number.

float noise(vec2 at)
{
    vec3 p = fract(vec3(at.xyx) * 0.1031);
    p += dot(p, p.yzx + 33.33);
    return fract((p.x + p.y) * p.z);
}

// Four random numbers, which cost little more than one
vec4 chances(vec2 at)
{
    vec4 p = fract(at.xyxy * vec4(0.1031, 0.1030, 0.0973, 0.1099));
    p += dot(p, p.wzxy + 33.33);
    return fract((p.xxyz + p.yzzw) * p.zywx);
}

// A random number that changes smoothly between whole positions
float softNoise(vec2 at)
{
    vec2 cell = floor(at);
    vec2 k = at - cell;
    k = k * k * (3.0 - 2.0 * k);
    return mix(mix(noise(cell), noise(cell + vec2(1.0, 0.0)), k.x), mix(noise(cell + vec2(0.0, 1.0)), noise(cell + vec2(1.0)), k.x), k.y);
}
