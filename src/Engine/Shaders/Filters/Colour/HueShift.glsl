// Rotates the hue of all colours. 1 is a full turn.

#ifdef FRAGMENT
#include Hue
uniform float _Hue;
void main()
{
    vec4 c = straight(picture(uv));
    result = multiplied(vec4(turned(c.rgb, _Hue), c.a));
}
#endif
