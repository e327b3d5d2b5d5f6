// Distorts what this camera has drawn so far, like hot air.

#ifdef VERTEX
void main() { place(inPosition, inUv); }
#endif

#ifdef FRAGMENT
uniform sampler2D _GrabTexture;
uniform float _BumpAmt;
uniform float _Time;
void main()
{
    vec2 size = vec2(textureSize(_GrabTexture, 0));
    vec2 at = gl_FragCoord.xy / size;
    vec2 wave = at * vec2(16.0, 9.0);
    vec2 bend = vec2(sin(wave.y * 3.1 + _Time * 2.3) + sin(wave.y * 7.3 - _Time * 3.7 + wave.x), cos(wave.x * 2.7 + _Time * 1.9));
    // The alpha changes the strength of the distortion. Blending with the undistorted image would show it twice.
    result = texture(_GrabTexture, at + bend * tint.a * _BumpAmt / 352.0 * 0.06);
}
#endif
