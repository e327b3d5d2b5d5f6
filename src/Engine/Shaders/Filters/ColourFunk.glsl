// Colours run through the rainbow, light by light.

#ifdef FRAGMENT
#include Hue
void main()
{
    vec4 c = straight(picture(uv));
    float light = lightness(c.rgb);
    vec3 rainbow = fromHsv(vec3(light * 1.5 - _Time * 0.4, 0.85, 0.35 + light * 0.65));
    result = multiplied(vec4(rainbow, c.a));
}
#endif
