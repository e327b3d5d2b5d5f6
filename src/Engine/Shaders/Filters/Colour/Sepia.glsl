// Brown tones, as in an old photograph.

#ifdef FRAGMENT
void main()
{
    vec4 c = picture(uv);
    result = vec4(min(lightness(c.rgb) * vec3(1.18, 0.98, 0.74), vec3(c.a)), c.a);
}
#endif
