// Removes all colour.

#ifdef FRAGMENT
void main()
{
    vec4 c = picture(uv);
    result = vec4(vec3(lightness(c.rgb)), c.a);
}
#endif
