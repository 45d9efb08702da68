// Fills the picture behind all else, or veils it where the material lies on top: from one colour down to another.
#include "view.glsl"

VARYING float height;

#ifdef VERTEX
void main() {
    height = Uv.y;
    gl_Position = vec4(Position.xy, 0.9999, 1);
}
#else
uniform vec4 _TopColor = vec4(1);
uniform vec4 _BottomColor = vec4(1);
uniform float _Alpha = 1.0;

void main() { Pixel = mix(_BottomColor, _TopColor, height) * vec4(1, 1, 1, _Alpha); }
#endif
