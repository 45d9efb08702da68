// Its own colours whatever the light: marks on the ground.
#include "view.glsl"

VARYING vec4 color;
VARYING vec2 at;

#ifdef VERTEX
in vec4 _BaseColor = vec4(1);

void main() {
    color = VertexColor * _BaseColor;
    at = Uv;
    gl_Position = ToPicture * vec4(InWorld(Position), 1);
}
#else
uniform sampler2D _Texture;

void main() { Pixel = color * texture(_Texture, at); }
#endif
