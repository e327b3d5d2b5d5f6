// A picture that appears from its left as if somebody wrote it, and is wiped away from there too. Only a part of it shows at a time.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
// Where the part begins, how wide it is, and how wide its soft ends are, all in widths of the picture
uniform vec4 _SpecialFade = vec4(0.0, 1.0, 0.35, 0.0);
void main()
{
    vec4 t = sprite(uv);
    float outside = max(_SpecialFade.x - uv.x, uv.x - _SpecialFade.x - _SpecialFade.y);
    t.a *= 1.0 - clamp(outside / max(_SpecialFade.z, 0.0001), 0.0, 1.0);
    result = printed(t, uv);
}
#endif
