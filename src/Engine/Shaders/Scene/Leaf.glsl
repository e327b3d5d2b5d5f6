// A flat picture among solid things. Its clear parts hide nothing.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
void main()
{
    vec4 t = sprite(uv);
    if (t.a < 0.5) discard;
    result = printed(t, uv);
}
#endif
