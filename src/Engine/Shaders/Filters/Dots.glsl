// Printed in dots on a slanted screen, the larger the darker.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    float cell = 2.0 + _Strength;
    vec2 units = uv * vec2(352.0, 198.0);
    mat2 slant = mat2(0.8, 0.6, -0.6, 0.8);
    vec2 turned = slant * units / cell;
    vec2 middle = (floor(turned) + 0.5) * cell * slant / vec2(352.0, 198.0);
    vec4 c = picture(middle);
    float ink = 1.0 - lightness(straight(c).rgb);
    float spot = step(length(fract(turned) - 0.5), sqrt(ink) * 0.72);
    vec3 paper = mix(c.rgb, vec3(c.a), 0.8);
    result = mix(picture(uv), vec4(mix(paper, c.rgb * 0.45, spot), c.a), clamp(_Strength - 0.5, 0.0, 1.0));
}
#endif
