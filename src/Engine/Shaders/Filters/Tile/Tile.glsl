// Repeats, zooms and moves the image.

#ifdef FRAGMENT
uniform float _TileX;
uniform float _TileY;
uniform float _Zoom;
uniform float _OffsetX;
uniform float _OffsetY;
void main()
{
    vec2 scale = vec2(_TileX, _TileY);
    float near = 1.0 / max(_Zoom, 0.001);
    // The offset counts in sizes of the enlarged image, so a zoom by 2 can move by half of one before an edge comes into view.
    vec2 at = ((uv - 0.5) * near + 0.5) * scale + vec2(_OffsetX, _OffsetY) * near;
    // The mean of four points in the area of this pixel, so that thin lines survive in small tiles.
    vec2 d = scale * near / _ScreenResolution * 0.25;
    result = (picture(fract(at + d)) + picture(fract(at - d)) + picture(fract(at + vec2(d.x, -d.y))) + picture(fract(at + vec2(-d.x, d.y)))) / 4.0;
}
#endif
