// Keeps only what is brighter than the threshold (_Param2). Each pixel of the result is the mean of four units.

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
    vec2 d = 0.5 / units;
    result = (bright(uv + d) + bright(uv - d) + bright(uv + vec2(d.x, -d.y)) + bright(uv - vec2(d.x, -d.y))) / 4.0;
}
#endif
