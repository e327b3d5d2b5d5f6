// The next picture, mixed with what the window has shown last
#ifdef FRAGMENT
uniform sampler2D _Shown;
uniform sampler2D _Softness;
uniform float _Kept;
void main()
{
    // Softness fades out beside the fields that flicker, not inside them.
    float soft = min(texture(_Softness, uv).r * 2.0, 1.0);
    result = mix(picture(uv), texture(_Shown, uv), soft * _Kept);
}
#endif
