// Replaces each lightness by a colour of the rainbow. The colours move on with time.

#ifdef FRAGMENT
#include Hue
void main()
{
    vec4 c = straight(picture(uv));
    float light = lightness(c.rgb);
    vec3 rainbow = fromHsv(vec3(0.6 - light * 0.65 - _Time * 0.3, 0.95 - light * light * 0.6, 0.25 + 0.85 * sqrt(light)));
    result = multiplied(vec4(rainbow, c.a));
}
#endif
