// A picture that was packed too small: blocks lose their detail and some slip.

#ifdef FRAGMENT
#include Noise
uniform float _Strength;
void main()
{
    vec2 grid = vec2(44.0, 24.75);
    vec2 cell = floor(uv * grid);
    float luck = noise(cell + floor(_Time * 6.0) * 17.0);
    float broken = step(luck, _Strength * 0.7);
    vec2 middle = (cell + 0.5) / grid;
    vec2 slip = (vec2(noise(cell + 3.0), noise(cell + 9.0)) - 0.5) * 0.05 * step(luck, _Strength * 0.25);
    vec4 fine = picture(uv + slip);
    vec4 coarse = picture(middle + slip);
    vec4 c = mix(fine, mix(fine, coarse, 0.6), broken);
    // Fewer colours, as if there had been no room for more.
    float steps = mix(64.0, 6.0, clamp(_Strength, 0.0, 1.0));
    result = vec4(min(mix(c.rgb, floor(c.rgb * steps + 0.5) / steps, broken), vec3(c.a)), c.a);
}
#endif
