// Larger pixels with each level of _Offset. Another texture can lie over the image, with pixels of the same size.

#switch _PerUnit
#switch _Overlaid

#ifdef FRAGMENT
#include Blocks
uniform vec4 _ScreenSize;
uniform float _Offset;
uniform float _PixelateBg;
uniform sampler2D _OverlayTex;
uniform sampler2D _Units;
void main()
{
    vec2 size = exp2(_Offset * 0.7) * units / _ScreenSize.xy;
#ifdef WITH_PerUnit
    result = block(size);
#else
    result = _PixelateBg > 0.5 ? texture(_Units, uv) : picture(uv);
#ifdef WITH_Overlaid
    vec4 over = texture(_OverlayTex, blockMiddle(size));
    result = over + result * (1.0 - over.a);
#endif
#endif
}
#endif
