// A line drawn as a band that faces the camera.
#include "view.glsl"

VARYING vec4 color;
VARYING vec2 at;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
in float _Width = 0.1;
uniform float _Tiling = 1.0;  // How often the texture repeats in a unit of length.

void main() {
    vec3 place = InWorld(Position);
    vec3 along = mat3(Place) * Normal;
    vec3 across = normalize(cross(CameraPosition.xyz - place, along));
    color = VertexColor * _BaseColor;
    at = vec2(Uv.x * _Tiling, Uv.y * 0.5 + 0.5);
    gl_Position = ToPicture * vec4(place + across * Uv.y * _Width * 0.5, 1);
}
#else
uniform sampler2D _Texture;

void main() { Pixel = color * texture(_Texture, at); }
#endif
