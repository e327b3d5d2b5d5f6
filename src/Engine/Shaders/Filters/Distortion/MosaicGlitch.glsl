// Moves random blocks of the image.

#ifdef FRAGMENT
#include Noise
uniform float _Strength;
void main()
{
    float tick = floor(_Time * 10.0);
    vec2 cell = floor(uv * vec2(22.0, 12.375));
    vec2 large = floor(uv * vec2(5.5, 3.1));
    float loose = step(noise(large + tick * 5.0), _Strength * 0.6);
    vec2 jump = (vec2(noise(cell + tick), noise(cell - tick)) - 0.5) * 0.3 * _Strength * loose;
    vec4 c = picture(fract(uv + whole(jump)));
    result = mix(c, c.gbra, loose * step(0.8, noise(cell + tick * 3.0)) * vec4(1.0, 1.0, 1.0, 0.0));
}
#endif
