// Blocks of so many units; 4 high and 2.25 wide is a square.

#ifdef FRAGMENT
#include Blocks
uniform float _SizeX;
uniform float _SizeY;
void main() { result = block(vec2(_SizeX * 16.0 / 9.0, _SizeY)); }
#endif
