// Large pixels with a width and height in units. _SizeX is multiplied by 16/9, so 2.25 wide and 4 high is a square.

#switch _PerUnit

#ifdef FRAGMENT
#include Blocks
uniform float _SizeX;
uniform float _SizeY;
uniform sampler2D _Units;
void main()
{
#ifdef WITH_PerUnit
    result = block(vec2(_SizeX * 16.0 / 9.0, _SizeY));
#else
    result = texture(_Units, uv);
#endif
}
#endif
