// A lens in the middle: above one half it bulges, below it pinches.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    float bend = (_Strength - 0.5) * 2.0;
    vec2 way = uv - 0.5;
    // The corners stay where they are.
    float far = length(way) / 0.7071068;
    result = picture(0.5 + way * mix(1.0, pow(max(far, 0.0001), abs(bend)), sign(bend) * step(0.0001, abs(bend)) * 0.9));
}
#endif
