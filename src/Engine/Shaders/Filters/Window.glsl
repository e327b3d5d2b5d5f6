// Fits a part of an image into a window, with a border of one unit.

#ifdef FRAGMENT
// The part of the image that the window shows
uniform float _WindowScaleX = 1.0;
uniform float _WindowScaleY = 1.0;
// The part that a window of the usual size shows
uniform float _Share = 1.0;
uniform float _PosX;
uniform float _PosY;
uniform float _Angle;
uniform float _Scale = 1.0;
uniform vec4 _BorderColor;
uniform vec4 _BackgroundColor;
void main()
{
    const vec2 shape = vec2(16.0 / 9.0, 1.0);
    vec2 part = vec2(_WindowScaleX, _WindowScaleY);
    vec2 way = (uv - 0.5) * part * shape / max(abs(_Scale), 0.0001);
    vec2 turn = vec2(cos(_Angle), sin(_Angle));
    way = vec2(way.x * turn.x - way.y * turn.y, way.x * turn.y + way.y * turn.x);
    vec2 at = way / shape + 0.5 + vec2(_PosX, _PosY) * _Share;
    vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
    vec4 c = inside.x * inside.y > 0.0 ? picture(at) : multiplied(_BackgroundColor);
    vec2 edge = min(uv, 1.0 - uv) * units * part / _Share;
    vec4 frame = multiplied(_BorderColor);
    result = min(edge.x, edge.y) < 1.0 ? frame + c * (1.0 - frame.a) : c;
}
#endif
