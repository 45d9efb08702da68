// Grass and flowers. A blade has the ground's colour at its foot.
#include "surface.glsl"

#ifdef VERTEX
#include "wind.glsl"
#include "tiles.glsl"
#include "tread.glsl"
uniform vec4 _BaseColor = vec4(0.64, 0.77, 0.37, 1);
uniform vec2 _Fading;  // The grass sinks between these two distances from the camera.
uniform float _WindEffect, _TreadEffect;  // Whether wind and feet bend the plants. Each is 1 or 0.

vec3 PlaceOf(vec3 position) {
    float size = 1.0 - smoothstep(_Fading.x, _Fading.y, distance(Place[3].xyz, CameraPosition.xyz));
    vec3 place = InWorld(position * vec3(1, size, 1));
    return TroddenDown(place, position.y * size * _TreadEffect) + Sway(place, Uv.y * 0.1 * size * _WindEffect);
}
vec4 ColorAt(vec3 place) {
    float green = clamp((VertexColor.g - max(VertexColor.r, VertexColor.b)) * 12.0, 0.0, 1.0);
    vec3 blade = mix(TileColor(place) * 0.88, _BaseColor.rgb, min(Position.y * 6.0, 1.0));
    return vec4(mix(VertexColor.rgb, blade, green), 1);
}
vec3 GlowOf(vec3 albedo) { return vec3(0); }
#endif
