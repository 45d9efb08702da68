// Unlit colours with a texture.
#include "view.glsl"

VARYING vec4 color;
VARYING vec2 at;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);
in float _ColorFactor = 1.0;

void main() {
    color = VertexColor * _BaseColor * vec4(vec3(_ColorFactor), 1);
    at = Uv;
    gl_Position = ToPicture * vec4(InWorld(Position), 1);
}
#else
uniform sampler2D _Texture;

void main() { Pixel = color * texture(_Texture, at); }
#endif
