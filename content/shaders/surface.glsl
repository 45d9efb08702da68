// Solid surfaces. A shader that includes this file defines PlaceOf, ColorAt and GlowOf.
#include "view.glsl"
#include "light.glsl"

VARYING vec4 inSun;
VARYING vec3 inShadow, onShadowMap;
#ifdef NORMALS  // Optional, because each value that is passed to the pixels costs time.
VARYING vec3 looks;
#endif

#ifdef VERTEX
#include "wave.glsl"
#include "outdoors.glsl"
uniform float Time;
uniform float _CloudShade;  // How much sunlight the drifting clouds block.

float BetweenClouds(vec3 place) {
    vec2 at = place.xz * 0.0175 - Time * vec2(0.02, 0.008);
    float cloud = Wave(at.x + 0.2 * Wave(at.y * 0.7)) + Wave(at.y * 1.3 + 0.16 * Wave(at.x * 0.6));
    return (1.0 - _CloudShade * smoothstep(0.5, 1.3, cloud)) * (1.0 - Overcast);
}

#ifdef OWN_NORMAL
vec3 OwnNormal();  // Called after PlaceOf.
#else
vec3 OwnNormal() { return Normal; }
#endif

vec3 PlaceOf(vec3 position);  // Returns world coordinates.
vec4 ColorAt(vec3 place);
vec3 GlowOf(vec3 albedo);  // The light that the surface emits.

void main() {
    vec3 place = PlaceOf(Position);
    vec3 normal = DirectionInWorld(OwnNormal());
    vec4 color = ColorAt(place);
    color.rgb = Weathered(color.rgb, place, normal);
    vec3 albedo = color.rgb * color.rgb, sun = SunOn(normal) * BetweenClouds(place);
    vec3 soft = max(SoftLight(normal) + NightLightAt(place), 0.0);
    vec3 own = GlowOf(albedo);
    inSun = vec4(OnScreen(own + albedo * (soft + sun), place), color.a);
#ifdef SHADOWS
    inShadow = OnScreen(own + albedo * (soft + sun * (1.0 - Shadows.x)), place);
    onShadowMap = OnShadowMap(place, normal);
#endif
#ifdef NORMALS
    looks = normal;
#endif
    gl_Position = ToPicture * vec4(place, 1);
}
#elif defined(NORMALS)
void main() { Pixel = vec4(normalize(looks) * 0.5 + 0.5, 1); }
#elif !defined(SHADOWS)
void main() { Pixel = inSun; }
#else
void main() {
    Pixel = vec4(mix(inShadow, inSun.rgb, Sunshine(onShadowMap)), inSun.a);
}
#endif
