// The default shader, for sprites, lines, letters and plain meshes.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
void main()
{
#if defined(BORDER)
    result = borderAlone(uv);
#elif defined(LOOKED)
    result = printed(sprite(uv), uv);
#else
    // The most common case, with as few steps as possible.
    vec4 t = texture(_MainTex, uv);
    result = vec4(t.rgb * max(t.a, _Premultiplied) * tint.rgb, t.a) * tint.a;
#endif
}
#endif
