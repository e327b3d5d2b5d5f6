// Snow in three depths, blown to the side, with clouds of snow drift.

#switch _PerUnit

#ifdef FRAGMENT
#include Noise
uniform float _Fade;
uniform vec4 _Way;
uniform sampler2D _Units;
void main()
{
#ifdef WITH_PerUnit
    vec2 unit = floor(uv * units);
    float snow = 0.0;
    for (int depth = 0; depth < 3; depth++)
    {
        float near = 1.0 / (1.0 + float(depth) * 0.7);
        vec2 size = vec2(22.0, 15.0) * near;
        vec2 at = unit + floor(vec2(_Way.x * 240.0, 46.0 * _Time + abs(_Way.x) * 50.0) * near);
        at.y += floor(3.0 * sin(at.x * 0.05 * near + float(depth)));
        vec2 cell = floor(at / size);
        vec2 flake = depth == 0 ? vec2(3.0, 2.0) : depth == 1 ? vec2(2.0, 1.0) : vec2(1.0);
        vec2 inside = floor(at - cell * size - chances(cell + float(depth) * 31.0).xy * (size - flake));
        snow = max(snow, float(inside.x >= 0.0 && inside.y >= 0.0 && inside.x < flake.x && inside.y < flake.y) * (0.55 + 0.45 * near));
    }
    float drift = softNoise(unit / vec2(130.0, 24.0) + vec2(_Way.x * 2.5, _Time * 0.3)) * softNoise(unit / vec2(52.0, 11.0) + vec2(_Way.x * 4.0, 0.0));
    result = vec4(max(snow, min(drift * 1.1, 0.7)));
#else
    vec4 c = picture(uv);
    result = vec4(mix(c.rgb, vec3(c.a), texture(_Units, uv).r * clamp(abs(_Fade), 0.0, 1.0)), c.a);
#endif
}
#endif
