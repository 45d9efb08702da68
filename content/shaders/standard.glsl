// Vertex colours without a texture.
#include "surface.glsl"

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);

vec3 PlaceOf(vec3 position) { return InWorld(position); }
vec4 ColorAt(vec3 place) { return VertexColor * _BaseColor; }
vec3 GlowOf(vec3 albedo) { return vec3(0); }
#endif
