// What grows on the land. Uv.y tells how far the wind moves a corner; what it moves are leaves, which have the colour of
// the season.
#include "surface.glsl"

#ifdef VERTEX
#include "wind.glsl"
uniform vec4 _LocalColor = vec4(1);

vec3 PlaceOf(vec3 position) {
    vec3 place = InWorld(position);
    return place + Sway(place, Uv.y * 0.12);
}
vec4 ColorAt(vec3 place) { return VertexColor * mix(vec4(1), _LocalColor, min(Uv.y * 9.0, 1.0)); }
vec3 GlowOf(vec3 albedo) { return vec3(0); }
#endif
