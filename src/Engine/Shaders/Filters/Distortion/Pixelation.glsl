// Blocks of so many units; 4 high and 2.25 wide is a square.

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
