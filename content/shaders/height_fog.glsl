// The colour and density of the fog at each pixel.
#include "cover.glsl"

#ifndef VERTEX
#include "depth.glsl"
#include "wave.glsl"
uniform sampler2D _NoiseTex;
uniform vec4 _FrustumCornersRay[4];
uniform vec3 _CameraWorldDir;
uniform vec4 _FogColorBottom;
uniform vec4 _FogColorTop;
uniform vec4 _MainLightColor;
uniform vec3 _FogDirection;
uniform float _FogDensity;
uniform float _DensityPow;
uniform float _FogBottom;
uniform float _FogTop;
uniform float _FogSpeed;
uniform float _FogScale;
uniform float _FogPow;
uniform float Time;

vec3 InWorld() {
    vec3 left = mix(_FrustumCornersRay[0], _FrustumCornersRay[1], at.y).xyz;
    vec3 ray = mix(left, mix(_FrustumCornersRay[3], _FrustumCornersRay[2], at.y).xyz, at.x);
    float away = DistanceAt(PixelAt(at));
    return CameraPosition.xyz + (HasPerspective() ? ray * away : ray + _CameraWorldDir * away);
}

void main() {
    vec3 place = InWorld();
    float height = clamp((place.y - _FogBottom) / max(_FogTop - _FogBottom, 0.001), 0.0, 1.0);
    vec2 drift = place.xz / (4.0 * _FogScale) - _FogDirection.xz * _FogSpeed * Time;
    float swathe = 0.7 + 0.15 * (Wave(drift.x + 0.2 * Wave(drift.y * 0.7)) + Wave(drift.y * 1.3 + 0.2 * Wave(drift.x)));
    float thickness = _FogDensity * pow(max(1.0 - height, 1e-6), _DensityPow) * pow(swathe, _FogPow);
    vec4 color = mix(_FogColorBottom, _FogColorTop, height);
    Pixel = vec4(color.rgb * _MainLightColor.rgb, color.a * thickness * texture(_NoiseTex, drift).r);
}
#endif
