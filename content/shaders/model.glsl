// What the packer built, whose windows and lamps shine in the dark as far as Uv.x says: by LampLight, clear by day.
#include "surface.glsl"

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
uniform vec4 LampLight = vec4(0);

vec3 PlaceOf(vec3 position) { return InWorld(position); }
vec4 ColorAt(vec3 place) { return VertexColor * _BaseColor; }
vec3 GlowOf(vec3 albedo) { return LampLight.rgb * LampLight.rgb * (0.7 + albedo) * LampLight.a * Uv.x; }
#endif
