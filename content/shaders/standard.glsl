// Models: vertex colours in the light of the day.
#include "view.glsl"
#include "light.glsl"

VARYING vec3 softLight, sunLight, onShadowMap;
VARYING float fog, opacity;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
#ifdef LAMPS
uniform vec4 LampLight = vec4(0);
#endif

void main() {
    vec3 place = InWorld(Position);
    vec3 normal = DirectionInWorld(Normal);
    vec4 color = VertexColor * _BaseColor;
    vec3 albedo = color.rgb * color.rgb;
    softLight = albedo * SoftLight(normal);
#ifdef LAMPS
    softLight += LampLight.rgb * LampLight.rgb * (0.7 + albedo) * LampLight.a * Uv.x;
#endif
    sunLight = albedo * SunLight.rgb * max(dot(normal, ToSun.xyz), 0.0);
    onShadowMap = OnShadowMap(place, normal);
    fog = FogAt(place);
    opacity = color.a;
    gl_Position = ToPicture * vec4(place, 1);
}
#else
void main() { Pixel = OnScreen(softLight + Shaded(sunLight, onShadowMap), fog, opacity); }
#endif
