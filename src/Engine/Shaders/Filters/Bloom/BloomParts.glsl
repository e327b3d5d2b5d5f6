// Keeps only what is brighter than the threshold (_Param2). Each pixel of the result is the mean of nine units.

#ifdef FRAGMENT
uniform float _Param2;
vec4 bright(vec2 at)
{
    vec4 c = picture(at);
    float light = max(c.r, max(c.g, c.b));
    return vec4(c.rgb * max(light - _Param2, 0.0) / (max(1.0 - _Param2, 0.1) * max(light, 0.001)), c.a);
}
void main()
{
    vec2 d = 1.0 / units;
    result = vec4(0.0);
    for (float x = -1.0; x < 2.0; x++)
        for (float y = -1.0; y < 2.0; y++)
            result += bright(uv + d * vec2(x, y)) / 9.0;
}
#endif
