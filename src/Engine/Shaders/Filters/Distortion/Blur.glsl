// Blurs the image with a radius in units. _Units is the blurred copy.

#ifdef FRAGMENT
uniform float _Size;
uniform sampler2D _Units;
void main() { result = mix(picture(uv), texture(_Units, uv), min(_Size, 1.0)); }
#endif
