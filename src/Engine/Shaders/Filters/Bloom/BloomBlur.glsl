// One step of a blur: the mean of a pixel and four points around it. The points are rotated from step to step. _Param2 is the weight of the
// step. With _Limited, the result is the glow as it is added to the image: in the colour and strength _Param1, and never too bright.

#switch _Limited

#ifdef FRAGMENT
uniform vec4 _Param0;
uniform vec4 _Param1;
uniform float _Param2 = 1.0;
void main()
{
    vec4 d = _Param0 / _ScreenResolution.xyxy;
    vec4 c = picture(uv);
    result = mix(c, (c * 2.0 + picture(uv + d.xy) + picture(uv - d.xy) + picture(uv + d.zw) + picture(uv - d.zw)) / 6.0, _Param2);
#ifdef WITH_Limited
    result.rgb = 1.0 - exp(-result.rgb * _Param1.rgb);
    result.a = max(result.r, max(result.g, result.b));
#endif
}
#endif
