// What is brighter than the threshold, in its own colour.

#ifdef FRAGMENT
uniform float _Threshold;
void main()
{
    vec4 c = picture(uv);
    float light = max(c.r, max(c.g, c.b));
    result = vec4(c.rgb * max(light - _Threshold, 0.0) / (max(1.0 - _Threshold, 0.1) * max(light, 0.001)), c.a);
}
#endif
