// Changes brightness, contrast and saturation. A value of 1 changes nothing.

#ifdef FRAGMENT
uniform float _Brightness;
uniform float _Contrast;
uniform float _Saturation;
void main()
{
    vec4 c = straight(picture(uv));
    c.rgb = (c.rgb * _Brightness - 0.5) * _Contrast + 0.5;
    c.rgb = mix(vec3(lightness(c.rgb)), c.rgb, _Saturation);
    result = multiplied(vec4(clamp(c.rgb, 0.0, 1.0), c.a));
}
#endif
