// Single blades of grass.
#include "surface.glsl"

#ifdef VERTEX
#include "wind.glsl"
#include "tread.glsl"
in vec4 _BaseColor = vec4(1);
uniform float _WindEffect, _TreadEffect, _FaceToCamera;  // Each is 1 or 0.

vec3 FacingTheCamera(vec3 position) {
    vec3 right = normalize(vec3(CameraRight.x, 0, CameraRight.z)), up = vec3(0, 1, 0);
    return Place[3].xyz + mat3(right, up, cross(right, up)) * position * length(Place[1].xyz);
}

vec3 PlaceOf(vec3 position) {
    vec3 place = mix(InWorld(position), FacingTheCamera(position), _FaceToCamera);
    return TroddenDown(place, position.y * _TreadEffect) + Sway(place, Uv.y * 0.1 * _WindEffect);
}
vec4 ColorAt(vec3 place) { return vec4(VertexColor.rgb * _BaseColor.rgb, 1); }
vec3 GlowOf(vec3 albedo) { return vec3(0); }
#endif
