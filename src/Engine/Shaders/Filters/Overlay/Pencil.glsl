// A pencil drawing that is redrawn a few times a second: lines at the edges of darker parts, and hatching on dark ones.

#switch _PerUnit

#ifdef FRAGMENT
#include Noise
uniform float _Size;
uniform float _Correction;
uniform float _Intensity;
uniform float _Blend;
uniform float _Speed;
uniform vec4 _Color;
uniform sampler2D _Units;

float light(vec2 at) { return lightness(straight(picture(at)).rgb); }

void main()
{
#ifdef WITH_PerUnit
    vec2 unit = floor(uv * units);
    float sheet = floor(_Time * 6.0 * _Speed) * 17.0;
    // In each drawing, some parts of the lines are one unit off, as if drawn by hand.
    vec2 at = uv + step(0.75, chances(floor(unit / 7.0) + sheet).xy) / units;
    vec2 reach = max(floor(_Size * 1250.0), 1.0) / units;
    float here = light(at);
    float around = max(max(light(at + vec2(reach.x, 0.0)), light(at - vec2(reach.x, 0.0))), max(light(at + vec2(0.0, reach.y)), light(at - vec2(0.0, reach.y))));
    float line = smoothstep(0.0, 0.2, around - here - (1.0 - _Correction) * 0.25);
    float dark = 1.0 - here;
    float stroke = mod(unit.x + unit.y, dark > 0.8 ? 2.0 : dark > 0.62 ? 3.0 : 5.0) < 1.0 && dark > 0.42 ? 0.55 : 0.0;
    result = vec4(max(line, stroke) * (0.8 + 0.2 * noise(unit)) * min(_Intensity, 1.0));
#else
    vec4 c = picture(uv);
    vec3 drawn = mix(vec3(0.98, 0.96, 0.9), _Color.rgb, texture(_Units, uv).r) * c.a;
    result = vec4(mix(c.rgb, drawn, clamp(_Blend, 0.0, 1.0)), c.a);
#endif
}
#endif
