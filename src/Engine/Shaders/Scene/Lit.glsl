// Solid things in backdrops, in the colours of their corners. The light comes from the upper right, in two flat tones.

#ifdef VERTEX
out float light;
void main()
{
    vec3 normal = inNormal;
#ifdef MESH
    normal = mat3(_Model) * inNormal;
#endif
    light = dot(normalize(normal + vec3(0.0, 0.0, -0.0001)), normalize(vec3(0.6, 0.7, -0.4)));
    place(inPosition, inUv);
}
#endif

#ifdef FRAGMENT
uniform vec4 _ShadeColor = vec4(0.55, 0.45, 0.7, 1.0);
in float light;
void main()
{
    result = printed(vec4(light < 0.15 ? _ShadeColor.rgb : vec3(1.0), 1.0), uv);
}
#endif
