// Stands before every shader that makes a picture from a picture. What comes and goes is multiplied by alpha; filters divide first.

#ifdef VERTEX
// Lower left and upper right, in fractions of the target and of the source.
uniform vec4 _Target;
uniform vec4 _Source;
out vec2 uv;
void main()
{
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(mix(_Target.xy, _Target.zw, corner) * 2.0 - 1.0, 0.0, 1.0);
    uv = mix(_Source.xy, _Source.zw, corner);
}
#endif

#ifdef FRAGMENT
in vec2 uv;
out vec4 result;
uniform sampler2D _MainTex;
uniform float _Premultiplied;
uniform vec2 _ScreenResolution;
uniform float _Time;

#include Alpha

// The picture is so many units wide and high. What moves pieces of it moves them by whole units: pixel art stays pixel art.
const vec2 units = vec2(352.0, 198.0);
vec2 whole(vec2 way) { return floor(way * units + 0.5) / units; }

// Always multiplied, whatever the source holds.
vec4 picture(vec2 at)
{
    vec4 t = texture(_MainTex, at);
    return vec4(t.rgb * max(t.a, _Premultiplied), t.a);
}
#endif
