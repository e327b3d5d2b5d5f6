// A lens in the middle: above one half it bulges, below it pinches. The edges stay, so that nothing leaves the picture.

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
