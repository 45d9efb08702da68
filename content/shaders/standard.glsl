// Models: vertex colours in the light of the day. What a corner looks like in the sun and in a shadow is found once for
// the corner, which leaves little to do for each pixel.
#include "view.glsl"
#include "light.glsl"

VARYING vec3 inSun, inShadow, onShadowMap;
VARYING float opacity;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);

#ifdef LAMPS
uniform vec4 LampLight = vec4(0);
vec3 Lamps(vec3 albedo) { return LampLight.rgb * LampLight.rgb * (0.7 + albedo) * LampLight.a * Uv.x; }
#else
vec3 Lamps(vec3 albedo) { return vec3(0); }
#endif

void main() {
    vec3 place = InWorld(Position);
    vec3 normal = DirectionInWorld(Normal);
    vec4 color = VertexColor * _BaseColor;
    vec3 albedo = color.rgb * color.rgb, sun = SunOn(normal), soft = SoftLight(normal);
    vec3 own = Lamps(albedo);
    inSun = OnScreen(own + albedo * (soft + sun), place);
    inShadow = OnScreen(own + albedo * (soft + sun * (1.0 - Shadows.x)), place);
    onShadowMap = OnShadowMap(place, normal);
    opacity = color.a;
    gl_Position = ToPicture * vec4(place, 1);
}
#else
void main() {
    Pixel = vec4(inSun, opacity);
    if (inSun != inShadow) Pixel.rgb = mix(inShadow, inSun, Sunshine(onShadowMap));
}
#endif
