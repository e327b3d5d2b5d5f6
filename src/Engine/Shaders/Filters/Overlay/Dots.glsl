// A halftone print: dots on diagonal lines, which are larger where the image is darker.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    float cell = 4.0 + 2.0 * floor(_Strength / 4.0);
    vec2 unit = floor(uv * units) + 0.5;
    // The rows of dots are diagonals of the image.
    vec2 slanted = (floor(vec2(unit.x + unit.y, unit.x - unit.y) / cell) + 0.5) * cell;
    vec2 middle = vec2(slanted.x + slanted.y, slanted.x - slanted.y) * 0.5;
    vec4 c = picture(uv);
    float ink = 1.0 - lightness(straight(c).rgb);
    float spot = step(length(unit - middle), cell * 0.56 * sqrt(ink));
    vec3 printed = mix(mix(c.rgb, vec3(c.a), 0.7), c.rgb * 0.85, spot);
    result = vec4(mix(c.rgb, printed, clamp((_Strength - 1.0) / 1.4, 0.0, 1.0)), c.a);
}
#endif
