// One step of a blur: the mean of a pixel and four points around it. The points are rotated from step to step.
// With _Limited, the result is the glow as it is added to the image: in the colour and strength _Param1, and never too bright.

#switch _Limited

#ifdef FRAGMENT
uniform vec4 _Param0;
uniform vec4 _Param1;
void main()
{
    vec4 d = _Param0 / _ScreenResolution.xyxy;
    vec4 c = picture(uv);
    result = (c * 2.0 + picture(uv + d.xy) + picture(uv - d.xy) + picture(uv + d.zw) + picture(uv - d.zw)) / 6.0;
#ifdef WITH_Limited
    result.rgb = 1.0 - exp(-result.rgb * _Param1.rgb);
    result.a = max(result.r, max(result.g, result.b));
#endif
}
#endif
