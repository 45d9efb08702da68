// Draws the trail behind a shot, along the mesh's y axis.
#include "view.glsl"

VARYING vec4 color;
VARYING float aside;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
in float _Width = 0.1;
in float _Length = 1.0;  // Half of the visible length.
in float _Bend = 0.0;    // The trail turns by _Bend * _Length degrees from end to end.
in float _Angle = 0.0;   // To which side the trail curves, in degrees: 0 is the mesh's -x, 90 its +z.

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
