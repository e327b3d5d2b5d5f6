// Covers the image with black, first where _TransitionTex is dark. _Distort rotates the rest like water in a drain.

#ifdef FRAGMENT
uniform float _Cutoff;
uniform float _Distort;
uniform sampler2D _TransitionTex;
uniform vec4 _TransitionTex_ST = vec4(1.0, 1.0, 0.0, 0.0);
void main()
{
    vec2 way = (uv - 0.5) * units;
    float angle = _Distort * _Cutoff * 3.0 * max(1.0 - length(way) / 202.0, 0.0);
    vec2 turned = vec2(way.x * cos(angle) - way.y * sin(angle), way.x * sin(angle) + way.y * cos(angle));
    float late = texture(_TransitionTex, (floor(uv * units) + 0.5) / units * _TransitionTex_ST.xy + _TransitionTex_ST.zw).r;
    result = late < _Cutoff || _Cutoff >= 1.0 ? vec4(0.0, 0.0, 0.0, 1.0) : picture(uv + whole((turned - way) / units));
}
#endif
