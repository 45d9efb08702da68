// For the vertex stage of surfaces: the effects of weather and of lamps at night.
#switch WEATHER WetIntensity SnowOpacity
#switch NIGHT Darkness
uniform float _IsScenery;  // 1 if rain and snow colour the surface. Figures have 0, so that they stand out.
uniform float _IsBuilding;
uniform float UseWet, WetIntensity, SnowOpacity;
uniform float Overcast;  // The share of the sunlight that the weather blocks.
uniform float Darkness;  // 1 at night.
uniform sampler2D _LampMap;

// Rain darkens a colour. Snow covers surfaces that face upwards, at first in patches.
vec3 Weathered(vec3 color, vec3 place, vec3 normal) {
#ifdef WEATHER
    color = mix(color, color * (0.55 + 0.4 * color), UseWet * WetIntensity * _IsScenery);
    float patches = Wave(place.x * 0.13 + place.z * 0.05) * Wave(place.z * 0.11 - place.x * 0.04);
    float snow = clamp(SnowOpacity * (1.3 + 0.4 * patches) - 0.3, 0.0, 0.78) * smoothstep(0.35, 0.75, normal.y);
    // Snow has a warmer colour at night, to make up for the blue moonlight.
    vec3 white = mix(vec3(0.98, 1.06, 1.18), vec3(1.04, 0.97, 0.88), Darkness);
    color = mix(color, white, snow * _IsScenery);
#endif
    return color;
}

// Returns the light of lamps and of the moon. Lamps hardly reach the roofs.
vec3 NightLightAt(vec3 place) {
#ifdef NIGHT
    float lamps = 1.0 - textureLod(_LampMap, (place.xz + 1.0) / vec2(textureSize(_LampMap, 0)), 0.0).r;
    float low = clamp(1.9 - 0.75 * place.y, 0.12, 1.0);
    vec3 moon = vec3(0.17, 0.15, 0.12) * (1.0 - _IsScenery) + vec3(0.34, 0.32, 0.3) * _IsBuilding;
    return Darkness * (vec3(1.45, 0.72, -0.05) * lamps * low + moon);
#else
    return vec3(0);
#endif
}
