// A branch of the growing tree. Rings of another colour and thickness move along it.

#ifdef VERTEX
uniform float _ExtrusionIntensity;
uniform float _PulseRate;
uniform float _PulseWavelength = 1.0;
uniform float _PulsePhaseShift;
uniform float _Time;
out float pulse;
out float light;
void main()
{
    vec3 world = inPosition;
#ifdef MESH
    world = (_Model * vec4(inPosition, 1.0)).xyz;
#endif
    pulse = 0.5 + 0.5 * sin(6.2831853 * (world.y / max(_PulseWavelength, 0.001) - _Time * _PulseRate + _PulsePhaseShift));
    light = 0.75 + 0.25 * dot(normalize(inNormal + vec3(0.0, 0.0, 0.0001)), normalize(vec3(0.6, 0.7, -0.4)));
    place(inPosition + inNormal * _ExtrusionIntensity * pulse, inUv);
}
#endif

#ifdef FRAGMENT
uniform vec4 _RestColor = vec4(1.0);
uniform vec4 _PulseColor = vec4(1.0);
in float pulse;
in float light;
void main()
{
    // Flat colours: two of them, in three levels of light.
    vec4 c = pulse > 0.5 ? _PulseColor : _RestColor;
    result = multiplied(vec4(c.rgb * (light > 0.85 ? 1.0 : light > 0.65 ? 0.8 : 0.6), c.a) * tint);
}
#endif
