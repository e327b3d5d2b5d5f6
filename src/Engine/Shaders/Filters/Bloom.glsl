// The glow of bright parts, in passes: 0 a blur step, 1 the last one with a weight, 2 what is bright, 3 added, 4 screened.

#ifdef FRAGMENT
uniform int _Pass;
uniform vec4 _Param0;
uniform vec4 _Param1;
uniform vec4 _Param2;
uniform sampler2D _MediumBloom;
uniform sampler2D _LargeBloom;

// The middle and four points around it, turned from step to step, make a round blur of few steps.
vec4 blurred()
{
    vec4 d = _Param0 / _ScreenResolution.xyxy;
    return (picture(uv) * 2.0 + picture(uv + d.xy) + picture(uv - d.xy) + picture(uv + d.zw) + picture(uv - d.zw)) / 6.0;
}

void main()
{
    vec4 c = picture(uv);
    if (_Pass == 0) result = blurred();
    else if (_Pass == 1) result = mix(c, blurred(), _Param2.x);
    else if (_Pass == 2) result = vec4(max(c.rgb - _Param2.x, 0.0) / max(1.0 - _Param2.x, 0.1), c.a);
    else
    {
        vec3 glow = (texture(_MediumBloom, uv).rgb * _Param0.x + texture(_LargeBloom, uv).rgb * _Param0.y) * _Param1.rgb;
        vec3 sum = _Pass == 3 ? c.rgb + glow : 1.0 - (1.0 - min(c.rgb, 1.0)) * (1.0 - min(glow, 1.0));
        float a = max(c.a, min(max(glow.r, max(glow.g, glow.b)), 1.0));
        result = vec4(min(sum, vec3(a)), a);
    }
}
#endif
