// The wind over each tile, as a texture tells it: direction, strength and speed. For surfaces, which know the time.
uniform sampler2D _WindField;

// How far it moves what gives way by a length of `give`.
vec3 Sway(vec3 place, float give) {
    vec4 wind = texelFetch(_WindField, clamp(ivec2(place.xz + 0.5), ivec2(0), textureSize(_WindField, 0) - 1), 0);
    vec2 direction = wind.xy * 2.0 - 1.0;
    float strength = wind.z * 2.0, time = Time * wind.w * 5.0;
    float gust = sin(time - dot(direction, place.xz) * 0.4) + 0.35 * sin(time * 2.7 + place.x * 2.1 - place.z * 1.3);
    return vec3(direction.x, 0, direction.y) * (0.4 + gust) * strength * give;
}
