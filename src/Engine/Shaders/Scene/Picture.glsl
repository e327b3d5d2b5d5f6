// A texture that can repeat, scroll and be tinted, for image layers, backgrounds and smoke.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);
uniform vec4 _TintColor = vec4(1.0);
uniform float _Opacity = 1.0;
void main()
{
    vec4 t = picture(uv * _MainTex_ST.xy + _MainTex_ST.zw);
    result = printed(t * _TintColor, uv) * _Opacity;
}
#endif
