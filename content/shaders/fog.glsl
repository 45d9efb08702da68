// The fog over unknown land, drawn as clouds. A texture holds its thickness at each corner of a tile.
#include "view.glsl"
#include "light.glsl"

VARYING vec4 color;

#ifdef VERTEX
#include "wave.glsl"
uniform sampler2D _Thickness;
uniform vec4 _Color = vec4(0.87, 0.92, 0.95, 1);
uniform float Time;
uniform float SnowOpacity;

float ThicknessAt(ivec2 corner) {
    return texelFetch(_Thickness, clamp(corner, ivec2(0), textureSize(_Thickness, 0) - 1), 0).r;
}

float HeightAt(ivec2 corner) {
    vec2 at = (vec2(corner) + Time * vec2(0.12, 0.07)) * 0.16;
    float puffs = Wave(at.x * 0.9 + 0.27 * Wave(at.y * 0.5)) * Wave(at.y * 0.8 + 0.2 * Wave(at.x * 0.4));
    float billow = Wave(at.x * 0.23 + at.y * 0.17) + Wave(at.y * 0.29 - at.x * 0.11);
    return ThicknessAt(corner) * (1.3 + 0.45 * puffs + 0.25 * billow);
}

void main() {
    vec3 place = InWorld(Position);
    ivec2 corner = ivec2(floor(place.xz + 1.0));
    float height = HeightAt(corner), thickness = ThicknessAt(corner);
    place.y += 0.05 + height;
    vec3 normal = normalize(vec3(height - HeightAt(corner + ivec2(1, 0)), 1, height - HeightAt(corner + ivec2(0, 1))));
    vec3 light = SoftLight(normal) * 0.8 + SunOn(normal) * 0.75;
    // Over snow, the clouds are darker, so that the player sees where the known land ends.
    vec3 cloud = mix(_Color.rgb, min(_Color.rgb, vec3(0.62, 0.7, 0.83)), SnowOpacity);
    color = vec4(OnScreen(cloud * cloud * light, place), min(thickness * 3.0, 1.0));
    gl_Position = ToPicture * vec4(place, 1);
}
#else
void main() { Pixel = color; }
#endif
