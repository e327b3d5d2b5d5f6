// Coarser with each level, on the picture's own grid; another picture may lie over it.

#switch _Overlaid

#ifdef FRAGMENT
#include Blocks
uniform vec4 _ScreenSize;
uniform float _Offset;
uniform float _PixelateBg;
uniform sampler2D _OverlayTex;
void main()
{
    vec2 size = exp2(_Offset * 0.7) * units / _ScreenSize.xy;
    result = _PixelateBg > 0.5 ? block(size) : picture(uv);
#ifdef WITH_Overlaid
    vec4 over = texture(_OverlayTex, blockMiddle(size));
    result = over + result * (1.0 - over.a);
#endif
}
#endif
