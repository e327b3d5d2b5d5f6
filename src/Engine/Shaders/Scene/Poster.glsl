// Large letters, printed as on a poster: dots that grow towards the lower edge turn their ink deeper.

#ifdef VERTEX
uniform vec4 _Middle;
out vec2 seen;
void main()
{
    seen = inPosition.xy - _Middle.xy;
    place(inPosition, inUv);
}
#endif

#ifdef FRAGMENT
in vec2 seen;

// The dots begin this far above the middle, and touch each other this far below it.
const float Top = 6.0;
const float Bottom = 16.0;
const float Cell = 6.0;
const vec3 Deeper = vec3(0.68, 0.43, 0.98);
void main()
{
    vec4 letter = sprite(uv) * tint;
    vec2 pixel = floor(seen);
    vec2 first = mod(pixel + Cell / 2.0, Cell) - Cell / 2.0;
    vec2 second = mod(pixel, Cell) - Cell / 2.0;
    float radius = 3.4 * (Top - pixel.y) / (Top + Bottom);
    if (radius > 0.0 && min(dot(first, first), dot(second, second)) <= radius * radius) letter.rgb *= Deeper;
    result = multiplied(letter);
}
#endif
