// One step of the blur

#switch _Limited

#ifdef FRAGMENT
#include Glow
vec4 light(vec2 at) { return picture(at); }
void main() { result = spread(_ScreenResolution); }
#endif
