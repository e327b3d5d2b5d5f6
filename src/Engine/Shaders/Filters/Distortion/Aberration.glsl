// Moves the red and the blue channel apart.

#ifdef FRAGMENT
uniform float _Distortion;
void main()
{
    vec4 red = picture(uv + vec2(_Distortion, 0.0));
    vec4 green = picture(uv);
    vec4 blue = picture(uv - vec2(_Distortion, 0.0));
    result = vec4(red.r, green.g, blue.b, max(green.a, max(red.a, blue.a)));
}
#endif
