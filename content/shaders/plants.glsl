// Plants and stones. Uv.x says how strongly a corner glows at night, Uv.y how far the wind moves it.
#include "surface.glsl"

#ifdef VERTEX
#include "wind.glsl"
uniform vec4 _LocalColor = vec4(1);
uniform vec4 LampLight = vec4(0);

vec3 PlaceOf(vec3 position) {
    vec3 place = InWorld(position);
    return place + Sway(place, Uv.y * 0.12);
}

vec4 ColorAt(vec3 place) {
    float liking = 0.25 + 0.75 * fract(sin(dot(Place[3].xz, vec2(12.9, 78.2))) * 437.6);
    vec3 hue = _LocalColor.rgb / dot(_LocalColor.rgb, vec3(0.3, 0.59, 0.11));  // Keeps the brightness.
    // Only parts that move in the wind, such as leaves, take the season's colour.
    return VertexColor * vec4(mix(vec3(1), hue, liking * min(Uv.y * 9.0, 1.0)), 1);
}

vec3 GlowOf(vec3 albedo) { return LampLight.rgb * albedo * LampLight.a * Uv.x * 2.0; }
#endif
