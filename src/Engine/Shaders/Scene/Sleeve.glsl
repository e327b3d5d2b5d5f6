// A sleeve in its colour, with the player's drawing on its cloth. The contour and the cuff stay free.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform sampler2D _Drawing;

// The sleeve's colour. White leaves it to the look of the sprite.
uniform vec4 _TintColor = vec4(1.0);
const vec3 Ink = vec3(0.165, 0.071, 0.251);
void main()
{
    vec4 sleeve = sprite(uv);
    vec4 paint = texture(_Drawing, uv);
    // Cloth is white or grey; nothing else on a sleeve is.
    bool cloth = sleeve.r == sleeve.g && sleeve.g == sleeve.b;
    if (cloth && _TintColor.rgb != vec3(1.0)) sleeve.rgb = mix(_TintColor.rgb, Ink, sleeve.r > 0.75 ? 0.0 : 0.4);
    // Pure white and pure grey would take on the sleeve's colour, so paint is never quite that.
    if (cloth) sleeve.rgb = mix(sleeve.rgb, abs(paint.rgb - 1.0 / 255.0), paint.a);
    result = printed(sleeve, uv);
}
#endif
