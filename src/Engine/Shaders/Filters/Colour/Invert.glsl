// Inverts all colours.

#ifdef FRAGMENT
void main()
{
    vec4 c = picture(uv);
    result = vec4(c.a - c.rgb, c.a);
}
#endif
