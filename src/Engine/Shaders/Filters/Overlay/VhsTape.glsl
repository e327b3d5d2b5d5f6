// A worn video tape. The image can also scroll without the look of a tape.

#switch _TapeLookOff

#ifdef FRAGMENT
#include Noise
uniform float _Noise;
uniform float _Calibration;
uniform vec4 _Way;
void main()
{
    vec2 at = fract(uv + _Way.xy);
#ifdef WITH_TapeLookOff
    result = picture(at);
#else
    float line = floor(at.y * units.y);
    float tick = floor(_Time * 24.0);
    // The lowest lines are torn, and sometimes one in the middle.
    float torn = smoothstep(0.06, 0.0, uv.y) * 24.0 * noise(vec2(line, tick)) + step(0.996, noise(vec2(line * 0.37, tick))) * 7.0;
    float shake = step(0.8, noise(vec2(line, tick + 7.0)));
    at.x = min(at.x + floor((torn + shake) * _Calibration) / units.x, 1.0);
    vec4 c = picture(at);
    vec2 apart = whole(vec2(max(_Calibration, 0.5) / units.x, 0.0));
    c.r = picture(at + apart).r;
    c.b = picture(at - apart).b;
    float snow = step(1.0 - _Noise * 0.00006, noise(vec2(floor(uv.x * 88.0) + tick * 3.0, line)));
    c.rgb = mix(c.rgb, vec3(c.a), snow * 0.7) * (0.93 + 0.07 * mod(line, 2.0));
    result = vec4(clamp(c.rgb, vec3(0.0), vec3(c.a)), c.a);
#endif
}
#endif
