// A sleeve in its colour, with the player's drawing over it.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform sampler2D _Drawing;
uniform vec4 _TintColor = vec4(1.0);
void main()
{
    vec4 cloth = picture(uv) * _TintColor;
    vec4 paint = texture(_Drawing, uv);
    result = printed(vec4(mix(cloth.rgb, paint.rgb, paint.a), cloth.a), uv);
}
#endif
