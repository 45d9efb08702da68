// The border of the building land: a line of chalk, and a shade beyond it.
#include "view.glsl"

VARYING vec2 place;

#ifdef VERTEX
void main() {
    vec3 inWorld = InWorld(Position);
    place = inWorld.xz;
    gl_Position = ToPicture * vec4(inWorld, 1);
}
#else
uniform float _MapScale;      // The width of the map.
uniform float _MapEdgeCount;  // The building land is _MapEdgeCount + 1 tiles narrower than the map.
uniform vec4 _BaseColor = vec4(1);  // The colour of the current light.

const vec3 Chalk = vec3(0.98, 0.95, 0.84), Shade = vec3(0.2, 0.17, 0.08);

void main() {
    vec2 beyond = abs(place - 0.5 * _MapScale) - 0.5 * (_MapScale - _MapEdgeCount - 1.0);
    float outside = max(beyond.x, beyond.y), along = beyond.x > beyond.y ? place.y : place.x;

    float fromStroke = length(vec2(max(abs(fract(along + 0.5) - 0.5) - 0.24, 0.0), outside - 0.09));
    float pixel = 0.5 * length(fwidth(place));
    float chalk = 0.7 * (1.0 - smoothstep(0.045 - pixel, 0.045 + pixel, fromStroke));
    float shade = 0.13 * (1.0 - smoothstep(0.0, 1.8, outside)) * (1.0 - chalk);
    Pixel = vec4((Chalk * _BaseColor.rgb * chalk + Shade * shade) / max(chalk + shade, 0.001), chalk + shade);
}
#endif
