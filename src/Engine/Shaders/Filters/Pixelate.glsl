// Coarser with each level, on the picture's own grid; another picture may lie over it.

#ifdef FRAGMENT
uniform vec4 _ScreenSize;
uniform float _Offset;
uniform float _PixelateBg;
uniform float _Overlaid;
uniform sampler2D _OverlayTex;
void main()
{
    vec2 cells = _ScreenSize.xy / exp2(_Offset * 0.7);
    // The grid grows from the middle, so that the picture does not drift.
    vec2 at = (floor((uv - 0.5) * cells) + 0.5) / cells + 0.5;
    result = picture(_PixelateBg > 0.5 ? at : uv);
    if (_Overlaid > 0.5)
    {
        vec4 over = texture(_OverlayTex, at);
        result = over + result * (1.0 - over.a);
    }
}
#endif
