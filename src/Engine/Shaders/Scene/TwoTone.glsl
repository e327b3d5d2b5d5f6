// Replaces pure white and pure grey (#808080) by two colours. All other colours stay.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform vec4 _Light;
uniform vec4 _Shade;
void main()
{
    vec4 t = sprite(uv);
    result = multiplied(vec4(inTones(t.rgb, _Light, _Shade), t.a) * tint);
}
#endif
