// Drawn with a pencil, anew a few times a second.

#ifdef FRAGMENT
#include Noise
uniform float _Size;
uniform float _Correction;
uniform float _Intensity;
uniform float _Blend;
uniform float _Speed;
uniform vec4 _Color;
void main()
{
    vec4 c = picture(uv);
    vec2 shake = (vec2(noise(vec2(floor(_Time * 8.0 * _Speed), 1.0)), noise(vec2(floor(_Time * 8.0 * _Speed), 2.0))) - 0.5) * 0.004;
    vec2 at = uv + shake * softNoise(uv * 30.0);
    vec2 reach = vec2(max(_Size, 0.0001) * 6.0) * vec2(0.5625, 1.0) + 0.5 / vec2(352.0, 198.0);
    float across = lightness(picture(at + vec2(reach.x, 0.0)).rgb) - lightness(picture(at - vec2(reach.x, 0.0)).rgb);
    float along = lightness(picture(at + vec2(0.0, reach.y)).rgb) - lightness(picture(at - vec2(0.0, reach.y)).rgb);
    float line = smoothstep(1.0 - _Correction, 1.0 - _Correction + 0.25, length(vec2(across, along)) * 2.5);
    float dark = 1.0 - lightness(c.rgb);
    float hatch = step(fract((uv.x * 352.0 + uv.y * 198.0) / 5.0 + softNoise(uv * 60.0) * 0.4), 0.3) * smoothstep(0.45, 0.9, dark);
    vec3 paper = vec3(0.98, 0.96, 0.9) * c.a;
    result = vec4(mix(c.rgb, mix(paper, _Color.rgb * c.a, max(line, hatch * 0.6) * min(_Intensity * 1.4, 1.0)), clamp(_Blend, 0.0, 1.0)), c.a);
}
#endif
