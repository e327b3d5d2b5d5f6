// The beginning of every shader that draws objects of a scene. Input colours are straight, the output is premultiplied.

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

// The tint comes first, here and below: where Mesa draws without a graphics card, its fastest way takes the first one for the tint.
out vec4 tint;
out vec2 uv;
out vec2 uv2;
#define varying out
#endif

#ifdef FRAGMENT
in vec4 tint;
in vec2 uv;
in vec2 uv2;
out vec4 result;
uniform sampler2D _MainTex;

// 1 if the main texture has premultiplied colours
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
// Sets the position of a vertex. Shaders can change the position before they call this.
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
