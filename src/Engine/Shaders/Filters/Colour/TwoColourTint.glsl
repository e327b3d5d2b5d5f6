// Tints dark parts with the first colour and light ones with the second.

#ifdef FRAGMENT
uniform vec4 _ColorA;
uniform vec4 _ColorB;
void main()
{
    vec4 c = straight(picture(uv));
    vec4 ink = mix(_ColorA, _ColorB, lightness(c.rgb));
    result = multiplied(vec4(mix(c.rgb, ink.rgb, ink.a), c.a));
}
#endif
