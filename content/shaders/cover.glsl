// For what works on a whole picture: `at` runs from its lower left corner, 0, to its upper right one, 1.
#include "view.glsl"

VARYING vec2 at;

#ifdef VERTEX
void main() {
    at = Uv;
    gl_Position = vec4(Position, 1);
}
#endif
