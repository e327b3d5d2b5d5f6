// Fades to black in few steps with a dither pattern, like old consoles. 0 is the unchanged image, -1 is black.

#ifdef FRAGMENT
uniform float _Brightness;

float pattern(vec2 at)
{
    at = floor(at);
    return fract(at.x / 2.0 + at.y * at.y * 0.75);
}

void main()
{
    vec4 c = straight(picture(uv));
    vec2 unit = floor(uv * units);
    vec3 few = floor(max(c.rgb + _Brightness, 0.0) * 5.0 + pattern(unit / 2.0) / 4.0 + pattern(unit)) / 5.0;
    result = multiplied(vec4(mix(c.rgb, few, clamp(-_Brightness * 6.0, 0.0, 1.0)), c.a));
}
#endif
