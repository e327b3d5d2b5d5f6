// Only light and dark.

#ifdef FRAGMENT
void main()
{
    vec4 c = picture(uv);
    result = vec4(vec3(lightness(c.rgb)), c.a);
}
#endif
