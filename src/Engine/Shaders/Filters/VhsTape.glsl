// A worn tape. The picture may roll without the look of the tape.

#ifdef FRAGMENT
#include Noise
uniform float _RollX;
uniform float _RollY;
uniform float _Noise;
uniform float _TapeLookOff;
void main()
{
    vec2 at = fract(uv + vec2(_RollX, _RollY) * _Time);
    if (_TapeLookOff > 0.5)
    {
        result = picture(at);
        return;
    }
    float line = floor(at.y * 198.0);
    float tick = floor(_Time * 24.0);
    // The last lines of the tape are torn, and now and then one in the middle.
    float torn = smoothstep(0.06, 0.0, uv.y) * 0.06 * noise(vec2(line, tick));
    torn += step(0.996, noise(vec2(line * 0.37, tick))) * 0.02;
    at.x = fract(at.x + torn + (noise(vec2(line, tick + 7.0)) - 0.5) * 0.0025);
    vec4 c = picture(at);
    c.r = picture(at + vec2(0.0035, 0.0)).r;
    c.b = picture(at - vec2(0.0035, 0.0)).b;
    float snow = step(1.0 - _Noise * 0.00006, noise(vec2(floor(uv.x * 88.0) + tick * 3.0, line)));
    c.rgb = mix(c.rgb, vec3(c.a), snow * 0.7) * (0.93 + 0.07 * mod(line, 2.0));
    result = vec4(clamp(c.rgb, vec3(0.0), vec3(c.a)), c.a);
}
#endif
