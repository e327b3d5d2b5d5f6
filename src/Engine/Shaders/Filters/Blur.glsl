// Soft all over.

#ifdef FRAGMENT
uniform float _Size;
void main()
{
    // Rings of a disc; the size is in units, so that all resolutions look alike.
    vec2 unit = _Size * 2.0 / vec2(352.0, 198.0);
    vec4 sum = picture(uv);
    for (int i = 0; i < 16; i++)
    {
        float angle = float(i) * 2.399963;
        sum += picture(uv + vec2(cos(angle), sin(angle)) * sqrt((float(i) + 1.0) / 16.0) * unit);
    }
    result = sum / 17.0;
}
#endif
