// Blocks of so many units; 4 high and 2.25 wide is a square.

#ifdef FRAGMENT
uniform float _SizeX;
uniform float _SizeY;
void main()
{
    vec2 cells = 198.0 / max(vec2(_SizeX, _SizeY), 0.001);
    // Where a block is smaller than a pixel, the picture stays as it is.
    vec2 at = (floor(uv * cells) + 0.5) / cells;
    result = picture(mix(uv, at, vec2(lessThan(cells, _ScreenResolution))));
}
#endif
