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

#ifdef TILE_COLORS
uniform sampler2D _MapTextureFrom, _MapTextureTo;
uniform float _Season;  // From one to the other.
uniform vec4 _SandColor = vec4(0.88, 0.79, 0.58, 1);

vec4 OwnColor(vec3 place) {
    vec2 at = (place.xz + 0.5) / vec2(textureSize(_MapTextureFrom, 0));
    vec4 tile = mix(textureLod(_MapTextureFrom, at, 0.0), textureLod(_MapTextureTo, at, 0.0), _Season);
    return vec4(mix(tile.rgb, _SandColor.rgb, Uv.x) * VertexColor.rgb, 1);
}
#elif defined(SWAYS)
uniform vec4 _LocalColor = vec4(1);  // Of leaves, which are what sways.
vec4 OwnColor(vec3 place) { return VertexColor * mix(vec4(1), _LocalColor, min(Uv.y * 9.0, 1.0)); }
#else
vec4 OwnColor(vec3 place) { return VertexColor * _BaseColor; }
#endif

#ifdef SWAYS
uniform float Time;
vec3 Sway(vec3 place) {
    float gust = sin(Time * 1.3 + place.x * 0.35 + place.z * 0.2) + 0.4 * sin(Time * 3.1 + place.x * 1.7 - place.z);
    return vec3(0.12, 0, 0.06) * gust * Uv.y;
}
#else
vec3 Sway(vec3 place) { return vec3(0); }
#endif

void main() {
    vec3 place = InWorld(Position);
    place += Sway(place);
    vec3 normal = DirectionInWorld(Normal);
    vec4 color = OwnColor(place);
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
