// A lens in the middle. Above 0.5 it bulges, below it pinches. The edges of the image stay in place.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    float bend = (_Strength - 0.5) * 2.0;
    vec2 way = uv - 0.5;
    vec2 inside = 1.0 - 4.0 * way * way;
    result = picture(0.5 + way * (1.0 - bend * 0.6 * inside.x * inside.y));
}
#endif
