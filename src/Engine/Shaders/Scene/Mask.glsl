// A mask for the stencil buffer. Pixels belong to it if their alpha is at least that of the vertex colour.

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
