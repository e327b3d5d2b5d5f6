// Takes colours from a palette, by the red channel of the texture. It gives the hands their skins.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform int _UsesPalette;
uniform sampler2D _PaletteTex;
void main()
{
    vec4 t = sprite(uv);
    if (_UsesPalette != 0 && t.a > 0.0)
    {
        vec4 c = texelFetch(_PaletteTex, ivec2(int(t.r * 255.0 + 0.5), 0), 0);
        t = vec4(c.rgb, c.a * t.a);
    }
    result = printed(t, uv);
}
#endif
