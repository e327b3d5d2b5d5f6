// Only the shape counts: it goes into the stencil. The corner's alpha is the least that belongs to it.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
void main()
{
    if (texture(_MainTex, uv).a < tint.a) discard;
    result = vec4(1.0);
}
#endif
