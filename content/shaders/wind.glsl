// The wind. Include surface.glsl first: it declares `Time`.
uniform sampler2D _WindField;  // The wind's direction, strength and speed over each tile.

// Returns how far the wind moves a point. `give` says how easily the point bends.
vec3 Sway(vec3 place, float give) {
    vec4 wind = texelFetch(_WindField, clamp(ivec2(place.xz + 0.5), ivec2(0), textureSize(_WindField, 0) - 1), 0);
    vec2 direction = wind.xy * 2.0 - 1.0;
    float strength = wind.z * 2.0, time = Time * wind.w * 0.8;
    float gust = Wave(time - dot(direction, place.xz) * 0.06) + 0.35 * Wave(time * 2.7 + place.x * 0.33 - place.z * 0.2);
    return vec3(direction.x, 0, direction.y) * (0.4 + gust) * strength * give;
}
