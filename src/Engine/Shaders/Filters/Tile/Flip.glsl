// Mirrors the image.

#ifdef FRAGMENT
uniform float _FlipX;
uniform float _FlipY;
void main() { result = picture(mix(uv, 1.0 - uv, vec2(_FlipX, _FlipY))); }
#endif
