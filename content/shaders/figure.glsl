// A figure of a crowd. A baked clip gives the positions of its vertices.
#define OWN_NORMAL
#include "surface.glsl"

#ifdef VERTEX
uniform sampler2DArray _PositionMap;
uniform float _MaxFrames;
uniform vec4 LampLight = vec4(0);
in vec4 _AnimationData;  // Time and layer of the current frame, then of the next one.
in vec4 _ColorAdd, _TeamColor, _LerpColor;

vec3 bakedNormal, added;

vec4 Baked(vec2 timeAndLayer) {
    // Uv is the vertex's texel in the first frame.
    vec2 at = Uv + vec2(0, floor(timeAndLayer.x * _MaxFrames) / _MaxFrames);
    return texelFetch(_PositionMap, ivec3(at * vec2(textureSize(_PositionMap, 0).xy), timeAndLayer.y), 0);
}

// Unpacks a normal, which the baked clip stores as a single number.
vec3 Unpacked(float number) {
    float high = floor(number * 32.0);
    vec2 projected = vec2(high, number * 1024.0 - high * 32.0) * (4.0 / 31.5) - 2.0;
    float squared = min(dot(projected, projected), 4.0);
    return vec3(projected * sqrt(1.0 - squared / 4.0), 1.0 - squared / 2.0).xzy;
}

vec3 PlaceOf(vec3 position) {
    vec4 baked = Baked(_AnimationData.xy);
    bakedNormal = Unpacked(baked.w);
#ifdef USE_INTERPOLATION_ON
    baked.xyz = mix(baked.xyz, Baked(_AnimationData.zw).xyz, fract(_AnimationData.x * _MaxFrames));
#endif
    return InWorld(baked.xyz);
}

vec3 OwnNormal() { return bakedNormal; }

// Returns the figure's colour. It flickers while the figure burns or is poisoned.
vec4 ColorAt(vec3 place) {
    float flicker = _ColorAdd.a * (0.5 + 0.5 * Wave(Time * 3.0 + place.x + place.y * 2.0 + place.z));
    added = min(_ColorAdd.rgb, 0.75);
    added.g = max(added.g * (1.0 - 0.35 * flicker), added.r * 0.55 * flicker);
    vec3 own = VertexColor.rgb * (VertexColor.a < 0.0 ? sqrt(_TeamColor.rgb) : vec3(1));
    return vec4(mix(clamp(own * (1.0 - 0.6 * _ColorAdd.a) + 0.6 * added, 0.0, 1.0), _LerpColor.rgb, _LerpColor.a), 1);
}

// Figures keep a little of their colour at night, so that friend and foe can be told apart.
vec3 GlowOf(vec3 albedo) {
    vec3 lamp = LampLight.rgb * LampLight.rgb * (0.7 + albedo) * max(VertexColor.a, 0.0);
    return (lamp + 0.16 * albedo) * LampLight.a + 0.4 * added * max(added, 0.0);
}
#endif
