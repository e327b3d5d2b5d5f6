// One step of a blur: the mean of a pixel and four points around it. The points are rotated from step to step. _Param2 is the weight of the
// step.

#ifdef FRAGMENT
uniform vec4 _Param0;
uniform float _Param2 = 1.0;
void main()
{
    vec4 d = _Param0 / _ScreenResolution.xyxy;
    vec4 c = picture(uv);
    result = mix(c, (c * 2.0 + picture(uv + d.xy) + picture(uv - d.xy) + picture(uv + d.zw) + picture(uv - d.zw)) / 6.0, _Param2);
}
#endif
