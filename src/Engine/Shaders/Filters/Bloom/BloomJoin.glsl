// Adds the glow to the image.

#switch _Screened
#switch _TwoGlows
#switch _Hue

#ifdef FRAGMENT
#include Shine
void main() { result = shining(texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0), uv); }
#endif
