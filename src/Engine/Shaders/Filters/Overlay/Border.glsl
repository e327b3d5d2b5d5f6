// A border of one unit along the edges.

#ifdef FRAGMENT
uniform vec4 _BorderColor;
void main()
{
    vec2 edge = min(uv, 1.0 - uv) * units;
    vec4 c = picture(uv);
    vec4 b = multiplied(_BorderColor);
    result = min(edge.x, edge.y) < 1.0 ? b + c * (1.0 - b.a) : c;
}
#endif
