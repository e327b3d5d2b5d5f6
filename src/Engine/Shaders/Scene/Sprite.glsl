// The default shader, for sprites, lines, letters and plain meshes.

#ifdef VERTEX
#ifdef PLAIN
uniform float _Premultiplied;
#endif
void main()
{
    place(inPosition, inUv);
#ifdef PLAIN
    tint.rgb *= mix(1.0, tint.a, _Premultiplied);
#endif
}
#endif

#ifdef FRAGMENT
void main()
{
#if defined(BORDER)
    result = borderAlone(uv);
#elif defined(LOOKED)
    result = printed(sprite(uv), uv);
#elif defined(WHITE)
    result = texture(_MainTex, uv);
#elif defined(PLAIN)
    result = texture(_MainTex, uv) * tint;
#else
    vec4 t = texture(_MainTex, uv);
    result = vec4(t.rgb * max(t.a, _Premultiplied) * tint.rgb, t.a) * tint.a;
#endif
}
#endif
