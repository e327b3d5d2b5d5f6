// Flakes in three depths, blown to the side.

#ifdef FRAGMENT
#include Noise
uniform float _Speed;
uniform float _Fade;
void main()
{
    vec4 c = picture(uv);
    float snow = 0.0;
    for (int depth = 0; depth < 3; depth++)
    {
        float size = 12.0 + float(depth) * 10.0;
        vec2 at = uv * vec2(352.0, 198.0) + vec2(_Speed * 90.0, 40.0 + _Speed * 30.0) * _Time / (1.0 + float(depth) * 0.6);
        vec2 cell = floor(at / size);
        vec2 flake = vec2(noise(cell + float(depth) * 31.0), noise(cell.yx + 5.0)) * (size - 3.0);
        vec2 inside = floor(at - cell * size - flake);
        float wide = depth == 0 ? 2.0 : 1.0;
        snow += float(inside.x >= 0.0 && inside.y >= 0.0 && inside.x < wide && inside.y < wide) * (1.0 - float(depth) * 0.25);
    }
    float haze = softNoise(uv * vec2(5.0, 3.0) + vec2(_Speed * _Time * 2.0, 0.0)) * 0.45;
    result = vec4(mix(c.rgb, vec3(c.a), clamp(snow + haze, 0.0, 1.0) * clamp(abs(_Fade), 0.0, 1.0)), c.a);
}
#endif
