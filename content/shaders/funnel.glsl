// A whirlwind: a wall of dust around a swaying axis, in bands that rise as they turn.
#include "view.glsl"
#include "light.glsl"
#include "wave.glsl"

VARYING vec2 at;
VARYING vec3 light;
VARYING float facing;

uniform float Time;

#ifdef VERTEX
const float Height = 7.5;

void main() {
    at = Uv;
    float angle = 6.2831853 * Uv.x, wide = 0.3 + 1.9 * pow(Uv.y, 1.6) + 0.1 * Wave(Uv.y * 2.3 - Time * 0.9);
    vec3 outwards = vec3(cos(angle), 0, sin(angle));
    vec2 sway = vec2(Wave(Time * 0.19 + Uv.y * 0.5), Wave(Time * 0.15 + Uv.y * 0.4 + 0.3)) * Uv.y;
    vec3 place = Place[3].xyz + outwards * wide + vec3(sway.x, Uv.y * Height, sway.y);
    vec3 normal = normalize(outwards - vec3(0, 0.4 * Uv.y, 0));
    facing = dot(normalize(CameraPosition.xyz - place), normal);
    light = SoftLight(normal) + SkyLight.rgb * 0.5 + SunLight.rgb * (0.45 + 0.4 * dot(normal, ToSun.xyz));
    gl_Position = ToPicture * vec4(place, 1);
}
#else
uniform float _Amount;

void main() {
    float climb = at.y * 2.6 - Time * 0.5;
    float swathes = 0.6 * Wave(at.x * 2.0 + climb) + 0.4 * Wave(at.x * 5.0 + climb * 2.3 + 0.2 * Wave(at.y * 3.0));
    float ends = smoothstep(0.0, 0.1, at.y) * smoothstep(1.0, 0.55, at.y);
    vec3 dust = mix(vec3(0.47, 0.45, 0.42), vec3(0.93, 0.91, 0.86), 0.5 + 0.5 * swathes);
    float thick = (0.6 + 0.4 * swathes) * ends * smoothstep(0.0, 0.5, abs(facing));
    Pixel = vec4(dust * sqrt(light), 0.95 * thick * _Amount);
}
#endif
