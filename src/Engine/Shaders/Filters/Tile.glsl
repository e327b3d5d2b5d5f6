// Repeats the picture, nearer or farther, and moves it.

#ifdef FRAGMENT
uniform float _TileX;
uniform float _TileY;
uniform float _Zoom;
uniform float _OffsetX;
uniform float _OffsetY;
void main()
{
    vec2 at = (uv - 0.5) / max(_Zoom, 0.001) + 0.5;
    result = picture(fract(at * vec2(_TileX, _TileY) + vec2(_OffsetX, _OffsetY)));
}
#endif
