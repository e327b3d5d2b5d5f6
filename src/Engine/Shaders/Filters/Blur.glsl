// Soft all over, by so many units.

#ifdef FRAGMENT
uniform float _Size;
uniform sampler2D _Soft;
void main() { result = mix(picture(uv), texture(_Soft, uv), min(_Size, 1.0)); }
#endif
