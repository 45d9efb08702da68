// A dashed ring that turns slowly, even during a pause.
#include "view.glsl"

VARYING vec2 at;  // From 0 to 1: x around the ring, y from its outer edge inwards.

#ifdef VERTEX
uniform float _InnerRatio;  // The width of the line, relative to the ring's diameter.

void main() {
    at = Uv;
    vec2 place = Position.xy * max(1.0 - 2.0 * _InnerRatio * Uv.y, 0.0);
    gl_Position = ToPicture * vec4(InWorld(vec3(place, Position.z)), 1);
}
#else
uniform float _SegmentCount;
uniform float UnscaledTime;
uniform vec4 _BaseColor = vec4(1.0, 0.96, 0.84, 0.95);
const vec3 Rim = vec3(0.17, 0.13, 0.09);  // Dark, so that the ring is visible on sand and on grass.

void main() {
    float along = at.x * _SegmentCount;
    vec2 within = vec2(0.32, 0.5) - abs(vec2(fract(along + UnscaledTime * 0.3), at.y) - 0.5);
    vec2 pixels = within / fwidth(vec2(along, at.y));
    float inside = min(pixels.x, pixels.y);
    Pixel = vec4(mix(Rim, _BaseColor.rgb, smoothstep(0.3, 1.3, inside)), _BaseColor.a * clamp(inside + 0.4, 0.0, 1.0));
}
#endif
