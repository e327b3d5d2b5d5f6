// Sprites, lines, letters and plain meshes.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
void main()
{
#ifdef LOOKED
    vec4 t = picture(uv);
#ifdef FRAMED
    if (lookTextures.w > 0.0)
    {
        vec2 inside = step(lookBounds.xy, uv) * step(uv, lookBounds.zw);
        t.a *= inside.x * inside.y;
    }
#endif
    result = printed(t, uv);
#else
    // The common case, in as few steps as there are.
    vec4 t = texture(_MainTex, uv);
    result = vec4(t.rgb * max(t.a, _Premultiplied) * tint.rgb, t.a) * tint.a;
#endif
}
#endif
