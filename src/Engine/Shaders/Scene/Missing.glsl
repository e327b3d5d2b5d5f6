// Replaces a shader that doesn't compile.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
void main()
{
    vec2 cell = floor(gl_FragCoord.xy / 4.0);
    result = mod(cell.x + cell.y, 2.0) < 1.0 ? vec4(1.0, 0.0, 1.0, 1.0) : vec4(0.0, 0.0, 0.0, 1.0);
}
#endif
