// Darkness with a light in it.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform vec4 _MainTex_ST = vec4(1.0, 1.0, 0.0, 0.0);
uniform float _Alpha = 1.0;
uniform vec4 _LightColor;
const vec3 Night = vec3(0.094, 0.047, 0.235);
void main()
{
    // The texture's alpha is the shape of the light.
    vec2 at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
    float light = texture(_MainTex, at).a * inside.x * inside.y;
    result = multiplied(mix(vec4(Night, _Alpha), vec4(_LightColor.rgb, _LightColor.a * _Alpha), light));
}
#endif
