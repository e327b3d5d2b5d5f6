// Lets the rows of the image swing to the sides.

#ifdef FRAGMENT
uniform float _Strength;
void main()
{
    float line = floor(uv.y * units.y);
    vec2 at = uv + whole(vec2(sin(line * 0.11 + _Time * 3.0) * _Strength * 0.5 / units.x, 0.0));
    // Beyond the edges, the image is mirrored.
    result = picture(vec2(1.0 - abs(1.0 - abs(at.x)), at.y));
}
#endif
