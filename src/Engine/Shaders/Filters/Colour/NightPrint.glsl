// Shows the image in four dark tones, as a background behind something else.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    vec4 c = straight(picture(uv));
    float light = lightness(c.rgb);
    vec3 ink = light > .765 ? vec3(.333, .247, .682) : light > .47 ? vec3(.216, .145, .498) : light > .235 ? vec3(.153, .102, .369) : vec3(.094, .047, .235);
    result = multiplied(vec4(mix(c.rgb, ink, _Strength), c.a));
}
#endif
