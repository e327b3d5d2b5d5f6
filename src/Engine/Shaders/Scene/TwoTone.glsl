// A picture whose exact white and half grey stand for two tones; all other colours stay.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform vec4 _Light = vec4(1.0);
uniform vec4 _Shade = vec4(0.50196, 0.50196, 0.50196, 1.0);
void main()
{
    vec4 t = picture(uv);
    if (t.rgb == vec3(1.0)) t.rgb = _Light.rgb;
    else if (all(lessThan(abs(t.rgb - 0.50196), vec3(0.002)))) t.rgb = _Shade.rgb;
    result = multiplied(t * tint);
}
#endif
