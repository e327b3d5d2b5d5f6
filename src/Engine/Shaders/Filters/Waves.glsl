// Lines swing to the side.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    float line = floor(uv.y * 198.0);
    float shift = sin(line * 0.11 + _Time * 3.0) * _Strength * 0.5;
    // Whole units: a wave of pixel art stays pixel art.
    result = picture(fract(vec2(uv.x + floor(shift + 0.5) / 352.0, uv.y)));
}
#endif
