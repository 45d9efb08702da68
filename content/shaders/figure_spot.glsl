// A soft spot on the ground, the shadow of a figure in a crowd.
#include "view.glsl"

VARYING vec2 fromMiddle;

#ifdef VERTEX
in vec4 _Spot;  // Centre and radius.

void main() {
    fromMiddle = Position.xz;
    vec3 place = _Spot.xyz + (Position - vec3(ToSun.x, 0, ToSun.z) * 0.4) * _Spot.w;
    gl_Position = ToPicture * vec4(place, 1);
}
#else
void main() { Pixel = vec4(0.04, 0.07, 0.12, clamp(0.7 - 0.7 * dot(fromMiddle, fromMiddle), 0.0, 0.42)); }
#endif
