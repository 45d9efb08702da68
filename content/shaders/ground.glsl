// The land. It is sand where Uv.x is 1, and has the colours of the tiles where Uv.x is 0.
#include "surface.glsl"

#ifdef VERTEX
#include "tiles.glsl"
uniform vec4 _SandColor = vec4(0.88, 0.79, 0.58, 1);

vec3 PlaceOf(vec3 position) { return InWorld(position); }
vec4 ColorAt(vec3 place) { return vec4(mix(TileColor(place), _SandColor.rgb, Uv.x) * VertexColor.rgb, 1); }
vec3 GlowOf(vec3 albedo) { return vec3(0); }
#endif
