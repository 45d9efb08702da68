// Small things in the air: each turns its mesh's +z away from the camera.
#include "view.glsl"
#include "light.glsl"

VARYING vec3 light;
VARYING float fog, opacity;

#ifdef VERTEX
in vec4 _PlaceAndSize;
in vec4 _Tint = vec4(1);
uniform float _Glow;  // 0 lies in the day's light, 1 shines by itself.

vec3 ToCamera(vec3 v) { return CameraRight.xyz * v.x + CameraUp.xyz * v.y + cross(CameraRight.xyz, CameraUp.xyz) * v.z; }

void main() {
    vec3 place = _PlaceAndSize.xyz + ToCamera(Position) * _PlaceAndSize.w;
    vec3 normal = ToCamera(Normal);
    vec4 color = VertexColor * _Tint;
    vec3 day = SoftLight(normal) + SunLight.rgb * max(dot(normal, ToSun.xyz), 0.0);
    light = color.rgb * color.rgb * mix(day, vec3(1), _Glow);
    fog = FogAt(place);
    opacity = color.a;
    gl_Position = ToPicture * vec4(place, 1);
}
#else
void main() { Pixel = OnScreen(light, fog, opacity); }
#endif
