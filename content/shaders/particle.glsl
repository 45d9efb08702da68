// Draws particles. The +z axis of each mesh points away from the camera.
#include "view.glsl"
#include "light.glsl"

VARYING vec4 color;

#ifdef VERTEX
in vec4 _PlaceAndSize;
in vec4 _Tint = vec4(1);
uniform float _Glow;  // 0 is lit by the sun, 1 glows by itself.

vec3 ToCamera(vec3 v) { return CameraRight.xyz * v.x + CameraUp.xyz * v.y + cross(CameraRight.xyz, CameraUp.xyz) * v.z; }

void main() {
    vec3 place = _PlaceAndSize.xyz + ToCamera(Position) * _PlaceAndSize.w;
    vec3 normal = ToCamera(Normal);
    vec4 own = VertexColor * _Tint;
    vec3 light = mix(SoftLight(normal) + SunOn(normal), vec3(1), _Glow);
    color = vec4(OnScreen(own.rgb * own.rgb * light, place), own.a);
    gl_Position = ToPicture * vec4(place, 1);
}
#else
void main() { Pixel = color; }
#endif
