// Raindrops and snowflakes, in a box around the point that the camera looks at.
#include "view.glsl"
#include "light.glsl"

VARYING vec4 color;
VARYING vec2 corner;

#ifdef VERTEX
#include "wave.glsl"
uniform float Time;
uniform vec4 _VelocityAndFlutter, _Color;
uniform vec2 _Heights, _Size;
uniform float _Glow;
uniform float _Amount;  // The share of the drops that is visible.

const float Ground = 1.0, BoxWidth = 44.0, UsualDistance = 25.0;

vec3 BoxCorner(vec3 box) {
    vec3 forward = cross(CameraRight.xyz, CameraUp.xyz);
    float middle = Ground + (_Heights.x + _Heights.y) / 2.0;
    return CameraPosition.xyz + forward * (middle - CameraPosition.y) / min(forward.y, -0.1) - box / 2.0;
}

void main() {
    float rank = Normal.x, own = fract(rank * 977.0);
    vec3 box = vec3(BoxWidth, _Heights.y - _Heights.x, BoxWidth), low = BoxCorner(box);
    vec3 velocity = _VelocityAndFlutter.xyz * (0.8 + 0.4 * own);
    vec3 within = fract(Position + (velocity * Time - low) / box);
    vec3 stray = vec3(Wave(Time * 0.23 + own * 7.0), 0, Wave(Time * 0.17 + own * 13.0)) * _VelocityAndFlutter.w;
    vec3 place = low + within * box + stray;

    vec3 fromRim = min(within, 1.0 - within) * 12.0;
    float far = distance(place, CameraPosition.xyz);
    float seen = clamp(min(min(fromRim.x, fromRim.y), min(fromRim.z, (_Amount * 1.1 - rank) * 10.0)), 0.0, 1.0);

    // Makes near drops smaller, so that they do not cover the town.
    vec2 size = _Size * (0.35 + 0.3 * own) * (0.2 + 0.8 * far / UsualDistance) * sign(seen);
    vec2 along = normalize(vec2(dot(velocity, CameraRight.xyz), dot(velocity, CameraUp.xyz)) + 1e-4);
    vec2 aside = vec2(along.y, -along.x) * Uv.x * size.x + along * Uv.y * size.y;

    vec3 light = mix(SkyLight.rgb + SunLight.rgb * 0.6, vec3(1), _Glow);
    color = vec4(_Color.rgb * sqrt(light), _Color.a * seen);
    corner = Uv;
    gl_Position = ToPicture * vec4(place + CameraRight.xyz * aside.x + CameraUp.xyz * aside.y, 1);
}
#else
void main() { Pixel = vec4(color.rgb, color.a * smoothstep(0.0, 1.0, 1.0 - dot(corner, corner))); }
#endif
