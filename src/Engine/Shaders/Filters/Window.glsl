// Fits an image into a window of another size, with a border of one unit.

#ifdef FRAGMENT
uniform float _WindowScaleX = 1.0;
uniform float _WindowScaleY = 1.0;
uniform float _ExtraRatio = 1.0;
uniform float _PosX;
uniform float _PosY;
uniform float _Angle;
uniform float _Scale = 1.0;
uniform vec4 _BorderColor;
uniform vec4 _BackgroundColor = vec4(0.0, 0.0, 0.0, 1.0);
void main()
{
    vec2 window = units * max(vec2(_WindowScaleX, _WindowScaleY), 0.001);
    vec2 way = (uv - 0.5) * vec2(16.0 / 9.0 * _ExtraRatio, 1.0) / max(abs(_Scale), 0.0001);
    vec2 turn = vec2(cos(_Angle), sin(_Angle));
    way = vec2(way.x * turn.x - way.y * turn.y, way.x * turn.y + way.y * turn.x);
    vec2 at = way / vec2(16.0 / 9.0 * _ExtraRatio, 1.0) + 0.5 + vec2(_PosX, _PosY);
    vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
    vec4 back = multiplied(_BackgroundColor);
    vec4 c = picture(at) * inside.x * inside.y;
    c += back * (1.0 - c.a);
    vec2 edge = min(uv, 1.0 - uv) * window;
    vec4 frame = multiplied(_BorderColor);
    result = min(edge.x, edge.y) < 1.0 ? frame + c * (1.0 - frame.a) : c;
}
#endif
