// An old television: dark lines, a slowly moving band, and rounded corners.

#ifdef FRAGMENT
void main()
{
    vec2 way = uv * 2.0 - 1.0;
    vec2 at = (way * (1.0 + way.yx * way.yx * 0.03)) * 0.5 + 0.5;
    vec4 c = picture(at);
    float line = mod(floor(at.y * units.y), 2.0);
    float band = smoothstep(0.0, 0.2, abs(fract(at.y + _Time * 0.12) - 0.5));
    c.rgb *= (0.78 + 0.22 * line) * (0.9 + 0.1 * band);
    c.rgb *= 1.08;
    vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
    // Outside of the glass, the image is black and not transparent.
    result = vec4(min(c.rgb, vec3(c.a)) * inside.x * inside.y, c.a);
}
#endif
