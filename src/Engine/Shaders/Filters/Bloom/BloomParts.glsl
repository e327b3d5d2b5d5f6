// Keeps only what is brighter than the threshold (_Param2).

#ifdef FRAGMENT
uniform float _Param2;
void main()
{
    vec4 c = picture(uv);
    float light = max(c.r, max(c.g, c.b));
    result = vec4(c.rgb * max(light - _Param2, 0.0) / (max(1.0 - _Param2, 0.1) * max(light, 0.001)), c.a);
}
#endif
