// A kaleidoscope: repeats one slice of the image around the middle, in whole units like all that moves.

#switch _PerUnit

#ifdef FRAGMENT
uniform float _Divisor;
uniform float _Offset;
uniform float _Roll;
uniform float _Symmetry;
uniform sampler2D _Units;
void main()
{
#ifdef WITH_PerUnit
    vec2 way = (uv - 0.5) * vec2(16.0 / 9.0, 1.0);
    float slice = _Divisor;
    float angle = atan(way.y, way.x) + _Roll;
    angle = mod(angle, slice);
    if (_Symmetry > 0.5) angle = min(angle, slice - angle);
    angle += _Offset;
    vec2 at = vec2(cos(angle), sin(angle)) * length(way) / vec2(16.0 / 9.0, 1.0) + 0.5;
    // Beyond the edges, the image is mirrored.
    result = picture(1.0 - abs(1.0 - mod(at, 2.0)));
#else
    result = texture(_Units, uv);
#endif
}
#endif
