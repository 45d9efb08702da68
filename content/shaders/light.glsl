// The sun with its shadows, the soft light from all around, and the fog.

#ifdef VERTEX

vec3 SoftLight(vec3 normal) {
    return normal.y > 0.0 ? mix(EquatorLight.rgb, SkyLight.rgb, normal.y) : mix(EquatorLight.rgb, GroundLight.rgb, -normal.y);
}

// A pixel of the map before the surface, so that it does not shade itself.
vec3 OnShadowMap(vec3 place, vec3 normal) {
    vec4 seen = ToShadowMap * vec4(place + normal * ToSun.w * 1.5, 1);
    return seen.xyz * 0.5 + 0.5;
}

float FogAt(vec3 place) { return clamp((distance(place, CameraPosition.xyz) - FogRange.x) * FogRange.y, 0.0, 1.0); }

#else

uniform sampler2DShadow ShadowMap;

// What the shadows leave of the sun's light. `place` comes from OnShadowMap.
vec3 Shaded(vec3 sunLight, vec3 place) {
    if (SunLight.a == 0.0 || sunLight.g == 0.0) return sunLight;
    vec2 pixel = 1.0 / vec2(textureSize(ShadowMap, 0));
    float lit = texture(ShadowMap, place + vec3(-0.7, -0.3, 0) * vec3(pixel, 0)) +
                texture(ShadowMap, place + vec3(0.3, -0.7, 0) * vec3(pixel, 0)) +
                texture(ShadowMap, place + vec3(0.7, 0.3, 0) * vec3(pixel, 0)) +
                texture(ShadowMap, place + vec3(-0.3, 0.7, 0) * vec3(pixel, 0));
    vec2 edge = smoothstep(0.45, 0.5, abs(place.xy - 0.5));  // Beyond the map all lies in the sun.
    return sunLight * mix(1.0, max(lit * 0.25, max(edge.x, edge.y)), SunLight.a);
}

vec4 OnScreen(vec3 light, float fog, float opacity) {
    return vec4(mix(sqrt(light), FogColor.rgb, fog), opacity);
}

#endif
