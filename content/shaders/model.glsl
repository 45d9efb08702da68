// Models that can glow at night. Uv.x says how strongly a corner glows.
#include "surface.glsl"

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
in vec4 _Tint = vec4(0);  // Blended over the model's colours by its alpha.
in float _Opacity = 1.0;
uniform vec4 LampLight = vec4(0);
uniform float _BelongToOtherPlayer;  // 1 for another player's objects, which are paler and cooler.

vec3 PlaceOf(vec3 position) { return InWorld(position); }
vec4 ColorAt(vec3 place) {
    vec4 own = VertexColor * _BaseColor;
    vec3 cool = dot(own.rgb, vec3(0.3, 0.59, 0.11)) * vec3(0.8, 1.0, 1.3);
    vec3 seen = mix(own.rgb, cool, 0.6 * _BelongToOtherPlayer);
    return vec4(mix(seen, _Tint.rgb, _Tint.a), own.a * _Opacity);
}
vec3 GlowOf(vec3 albedo) {
    return LampLight.rgb * LampLight.rgb * (0.7 + albedo) * LampLight.a * Uv.x * (1.0 - _Tint.a);
}
#endif
