// Stands before every shader that draws things in a scene. Colours come straight and leave multiplied by their alpha.

#ifdef VERTEX
layout(location = 0) in vec3 inPosition;
layout(location = 1) in vec2 inUv;
layout(location = 2) in vec4 inColor;
layout(location = 3) in int inLook;
layout(location = 4) in vec2 inUv2;
layout(location = 5) in vec3 inNormal;
uniform mat4 _ViewProjection;
#ifdef MESH
uniform mat4 _Model;
uniform vec4 _Color;
uniform int _Look;
#endif

out vec2 uv;
out vec2 uv2;
out vec4 tint;
#define varying out
#endif

#ifdef FRAGMENT
in vec2 uv;
in vec2 uv2;
in vec4 tint;
out vec4 result;
uniform sampler2D _MainTex;

// 1 when the main texture holds multiplied colours already.
uniform float _Premultiplied;

#include Alpha
vec4 picture(vec2 at)
{
    vec4 t = texture(_MainTex, at);
    return _Premultiplied > 0.5 ? straight(t) : t;
}
#define varying in
#endif

#include Look

#ifdef VERTEX
// Where a corner stands in the world; shaders with a shape of their own move it first.
void place(vec3 position, vec2 texturePlace)
{
#ifdef MESH
    gl_Position = _ViewProjection * (_Model * vec4(position, 1.0));
    tint = inColor * _Color;
    takeLook(_Look);
#else
    gl_Position = _ViewProjection * vec4(position, 1.0);
    tint = inColor;
    takeLook(inLook);
#endif
    uv = texturePlace;
    uv2 = inUv2;
}
#endif
