// A step of a blur: the mean of a pixel and four points around it (_Param0, in pixels). The points are rotated from step to step. With
// _Limited, the result is the glow as it is added to the image: in the colour and strength _Param1, and never too bright.

uniform vec4 _Param0;
uniform vec4 _Param1;
vec4 light(vec2 at);
vec4 spread(vec2 size)
{
    vec4 d = _Param0 / size.xyxy;
    vec4 c = (light(uv) * 2.0 + light(uv + d.xy) + light(uv - d.xy) + light(uv + d.zw) + light(uv - d.zw)) / 6.0;
#ifdef WITH_Limited
    c.rgb = 1.0 - exp(-c.rgb * _Param1.rgb);
    c.a = max(c.r, max(c.g, c.b));
#endif
    return c;
}
