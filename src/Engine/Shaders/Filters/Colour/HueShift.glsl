// Turns all colours around the wheel; 1 is once around.

#ifdef FRAGMENT
#include Hue
uniform float _Hue;
void main()
{
    vec4 c = straight(picture(uv));
    result = multiplied(vec4(turned(c.rgb, _Hue), c.a));
}
#endif
