// Drops run down a pane and bend what lies behind.

#ifdef FRAGMENT
#include Noise
uniform float _Rain;
uniform float _DropSize;
uniform float _Distortion;
uniform float _Flash;
void main()
{
    float amount = clamp(abs(_Rain) / 2.0, 0.0, 1.0);
    float down = sign(_Rain + 0.0001);
    vec2 bend = vec2(0.0);
    float shine = 0.0;
    for (int layer = 0; layer < 2; layer++)
    {
        vec2 cells = vec2(16.0, 6.0) * (1.0 + float(layer) * 0.7) / max(0.4 + abs(_DropSize) * 0.5, 0.2);
        vec2 at = uv * cells;
        float column = floor(at.x);
        at.y += down * _Time * (0.5 + noise(vec2(column, float(layer))) * 1.2);
        vec2 cell = vec2(column, floor(at.y));
        if (noise(cell + float(layer) * 13.0) > 0.25 + amount * 0.6) continue;
        vec2 way = fract(at) - vec2(0.3 + 0.4 * noise(cell + 3.0), 0.5);
        way.y *= cells.x / cells.y * 0.5625;
        float drop = smoothstep(0.16, 0.10, length(way));
        // The way that it came stays wet.
        float trail = smoothstep(0.05, 0.02, abs(way.x)) * step(0.0, way.y * down) * 0.35;
        bend += way * (drop + trail * 0.4);
        shine += drop * smoothstep(0.02, 0.08, way.y - way.x) * 0.35;
    }
    vec4 c = picture(uv - bend * _Distortion * 6.0 * amount);
    float flash = _Flash * step(0.985, noise(vec2(floor(_Time * 8.0), 4.0))) * amount;
    result = vec4(min(c.rgb + (shine * amount + flash * 0.6) * c.a, vec3(c.a)), c.a);
}
#endif
