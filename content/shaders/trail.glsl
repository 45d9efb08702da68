// Draws the trail behind a shot, as a band that faces the camera. The y axis of its placement gives the direction and
// the length.
#include "view.glsl"

VARYING vec4 color;
VARYING float aside;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
in float _Width = 0.1;
in float _Length = 1.0;  // Half of the visible length.
in float _Bend = 0.0;    // The curve, in degrees per unit of _Length.
in float _Angle = 0.0;   // The direction of the curve: -x, turned about the y axis by this many degrees.

void main() {
    float behind = Position.y;
    vec3 inwards = vec3(-cos(radians(_Angle)), 0, sin(radians(_Angle)));
    float turned = radians(_Bend * _Length) * behind;
    vec3 place = InWorld((vec3(0, 1, 0) + inwards * turned * 0.5) * behind);
    vec3 across = normalize(cross(CameraPosition.xyz - place, Place[1].xyz));
    color = vec4(_BaseColor.rgb, _BaseColor.a * (1.0 - behind));
    aside = Uv.y;
    gl_Position = ToPicture * vec4(place + across * Uv.y * _Width * (0.5 - 0.35 * behind), 1);
}
#else
void main() { Pixel = vec4(color.rgb, color.a * (1.0 - aside * aside)); }
#endif
