// Rain outside of a window, and drops on the glass that run down and bend the image behind them.

#switch _PerUnit

#ifdef FRAGMENT
#include Noise
uniform float _Rain;
uniform float _DropSize;
uniform float _Distortion;
uniform float _Flash;
uniform float _Fade;
uniform float _Direction;
uniform vec4 _Way;
uniform sampler2D _Units;
void main()
{
    float amount = clamp(sqrt(abs(_Rain) / 2.0), 0.0, 1.0);
#ifdef WITH_PerUnit
    // With a negative amount, the rain falls upwards.
    float down = _Rain < 0.0 ? -1.0 : 1.0;
    vec2 unit = floor(uv * units);
    vec2 bend = vec2(0.0);
    float shine = 0.0;

    // Thin streaks, blown aside by the wind.
    vec2 fall = vec2(unit.x + floor(unit.y * _Direction), unit.y + down * floor(_Way.x * 420.0));
    float lane = noise(vec2(fall.x, 7.0));
    float streak = fract((fall.y + lane * 500.0) / 90.0);
    shine += step(lane, amount * 0.35) * step(streak, 0.16) * 0.3;

    for (int layer = 0; layer < 2; layer++)
    {
        vec2 cell = layer == 0 ? vec2(23.0, 41.0) : vec2(13.0, 17.0);
        vec4 column = chances(vec2(floor(unit.x / cell.x), 3.0));
        float speed = layer == 0 ? 14.0 + 30.0 * column.x : 0.0;
        vec2 at = vec2(unit.x, unit.y + floor(down * _Way.x * speed) + floor(column.y * 90.0));
        vec2 home = floor(at / cell);
        vec4 luck = chances(home + float(layer) * 13.0);
        if (luck.x > amount * 0.8) continue;
        float radius = (layer == 0 ? 1.6 : 0.8) + abs(_DropSize) * (0.4 + 0.6 * luck.y);
        vec2 room = cell - 2.0 * radius - 2.0;
        vec2 way = at - home * cell - floor(radius + 1.0 + room * vec2(luck.z, layer == 0 ? 0.0 : luck.w));
        way.y *= down;
        float far = length(way * vec2(1.0, way.y > 0.0 ? 0.7 : 1.0));
        if (far <= radius)
        {
            bend = way * (1.5 + _Distortion * 40.0);
            shine = way.y > 0.0 && way.x < 0.0 && far > radius * 0.4 ? 0.7 : way.y < 0.0 && far > radius - 1.0 ? -0.25 : 0.1;
        }
        // A drop leaves a wet trail.
        else if (layer == 0 && way.y > 0.0 && abs(way.x) < 1.0) shine += 0.22 * (1.0 - way.y / cell.y);
    }
    result = vec4((floor(vec3(bend, shine * 127.0) + 0.5) + 128.0) / 255.0, 1.0);
#else
    vec3 water = floor(texture(_Units, uv).xyz * 255.0 + 0.5) - 128.0;
    float shine = water.z / 127.0 * _Fade;
    vec4 c = picture(uv - whole(water.xy * _Fade / units));
    float flash = _Flash * step(0.985, noise(vec2(floor(_Time * 8.0), 4.0))) * amount;
    result = vec4(clamp(c.rgb + (shine + flash * 0.6) * c.a, vec3(0.0), vec3(c.a)), c.a);
#endif
}
#endif
