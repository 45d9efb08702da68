// The sun with its shadows, the ambient light, and the fog.
#switch SHADOWS ShadowStrength

// Converts light to a colour on the screen, and adds the fog between the place and the camera.
vec3 OnScreen(vec3 light, vec3 place) {
    float fog = clamp((distance(place, CameraPosition.xyz) - FogRange.x) * FogRange.y, 0.0, 1.0);
    return mix(sqrt(light), FogColor.rgb, fog);
}

#ifdef VERTEX

vec3 SoftLight(vec3 normal) {
    vec3 vertical = normal.y > 0.0 ? SkyLight.rgb : GroundLight.rgb;
    return mix(EquatorLight.rgb, vertical, abs(normal.y));
}

vec3 SunOn(vec3 normal) { return SunLight.rgb * max(dot(normal, ToSun.xyz), 0.0); }

// Returns a place on the shadow map, offset so that a surface does not shade itself.
vec3 OnShadowMap(vec3 place, vec3 normal) {
    vec4 seen = ToShadowMap * vec4(place + normal * Shadows.y * 1.5, 1);
    return seen.xyz * 0.5 + 0.5;
}

#else

uniform sampler2DShadow ShadowMap;

// 1 where the sun shines, 0 in a shadow. `place` comes from OnShadowMap.
#ifdef SHADOWS
float Sunshine(vec3 place) {
    vec3 aside = vec3(Shadows.z * 0.8, Shadows.z * -0.4, 0);
    float lit = (texture(ShadowMap, place + aside.xyz) + texture(ShadowMap, place + aside.yxz) +
                 texture(ShadowMap, place + aside.yyz)) / 3.0;
    vec2 fromMiddle = abs(place.xy - 0.5);
    return max(lit, clamp(max(fromMiddle.x, fromMiddle.y) * 20.0 - 9.0, 0.0, 1.0));  // Lit outside the shadow map.
}
#else
float Sunshine(vec3 place) { return 1.0; }
#endif

#endif
