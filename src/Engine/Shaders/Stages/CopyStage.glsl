// The beginning of every shader that copies a texture. Input and output are premultiplied; filters convert to straight colours first.

#ifdef VERTEX
// Lower left and upper right corner, from 0 to 1, in the target and in the source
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

// The size of the image in units. Filters move parts of it by whole units, so that pixel art stays intact.
const vec2 units = vec2(352.0, 198.0);
vec2 whole(vec2 way) { return floor(way * units + 0.5) / units; }

// The premultiplied colour of the source, whatever its own form is
vec4 picture(vec2 at)
{
    vec4 t = texture(_MainTex, at);
    return vec4(t.rgb * max(t.a, _Premultiplied), t.a);
}
#endif
