// Moves the red and the blue channel apart, but for a band across the middle of half the height _Band.

#ifdef FRAGMENT
uniform float _Distortion;
uniform float _Band;
void main()
{
    vec2 apart = vec2(_Distortion * smoothstep(_Band, _Band + 0.1, abs(uv.y - 0.5)), 0.0);
    vec4 red = picture(uv + apart);
    vec4 green = picture(uv);
    vec4 blue = picture(uv - apart);
    result = vec4(red.r, green.g, blue.b, max(green.a, max(red.a, blue.a)));
}
#endif
