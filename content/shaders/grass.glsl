// Grass and flowers. The green of a blade is that of the ground below it. Far from the camera, where nobody could tell
// one from the next, they sink into the ground.
#include "surface.glsl"

#ifdef VERTEX
#include "wind.glsl"
#include "tiles.glsl"
uniform vec2 _Fading;  // The distances between which they sink.

vec3 PlaceOf(vec3 position) {
    float size = 1.0 - smoothstep(_Fading.x, _Fading.y, distance(Place[3].xyz, CameraPosition.xyz));
    vec3 place = InWorld(position * vec3(1, size, 1));
    return place + Sway(place, Uv.y * 0.1 * size);
}
vec4 ColorAt(vec3 place) {
    float green = clamp((VertexColor.g - max(VertexColor.r, VertexColor.b)) * 12.0, 0.0, 1.0);
    return vec4(mix(VertexColor.rgb, TileColor(place) * (0.45 + 0.8 * VertexColor.g), green), 1);
}
vec3 GlowOf(vec3 albedo) { return vec3(0); }
#endif
