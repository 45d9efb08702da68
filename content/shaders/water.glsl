// Calm water, with foam along the shore. VertexColor.r is 0 at the shore and 1 on open water.
#include "view.glsl"
#include "light.glsl"

VARYING vec3 place, onShadowMap;
VARYING float open;

#ifdef VERTEX
void main() {
    place = InWorld(Position);
    onShadowMap = OnShadowMap(place, vec3(0, 1, 0));
    open = VertexColor.r;
    gl_Position = ToPicture * vec4(place, 1);
}
#else
uniform float Time;
uniform vec4 _MainColor = vec4(0.27, 0.55, 0.60, 0.92);
uniform vec4 _LightColor = vec4(0.50, 0.74, 0.72, 1);
uniform vec4 _FoamColor = vec4(0.93, 0.95, 0.88, 1);
uniform float _FoamSpeed = 0.8;
uniform float _WaveSpeed = 0.5;

void main() {
    float time = Time * _WaveSpeed;
    float swell = sin(place.x * 1.1 + place.z * 0.4 + time) + sin(place.z * 1.7 - place.x * 0.6 - time * 1.3);
    float ripple = sin(place.x * 3.1 - place.z * 2.3 + swell * 1.5 + time * 2.0);
    vec4 color = mix(_MainColor, _LightColor, 0.25 * smoothstep(-1.6, 1.8, swell) + 0.5 * smoothstep(0.82, 0.95, ripple));
    float lapping = 0.12 * sin(Time * _FoamSpeed + swell * 2.0);
    color = mix(_FoamColor, color, smoothstep(0.24, 0.36, open + lapping));
    vec3 light = SkyLight.rgb + SunLight.rgb * ToSun.y * (1.0 - Shadows.x + Shadows.x * Sunshine(onShadowMap));
    Pixel = vec4(OnScreen(color.rgb * color.rgb * light, place), color.a);
}
#endif
