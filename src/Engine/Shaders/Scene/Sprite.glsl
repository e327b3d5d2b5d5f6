// The default shader, for sprites, lines, letters and plain meshes.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
void main()
{
#if defined(BORDER)
    result = borderAlone(uv);
#elif defined(FRAMED)
    vec4 t = picture(inSheet(uv));
    // With a border, the quad is larger than the sprite.
    if (lookTextures.w > 0.0) t.a *= inside(uv);
    result = printed(t, uv);
#elif defined(LOOKED)
    result = printed(picture(uv), uv);
#else
    // The most common case, with as few steps as possible.
    vec4 t = texture(_MainTex, uv);
    result = vec4(t.rgb * max(t.a, _Premultiplied) * tint.rgb, t.a) * tint.a;
#endif
}
#endif
