// For passes over a whole picture. `at` runs from 0 in the lower left corner to 1 in the upper right one.
#include "view.glsl"

VARYING vec2 at;

#ifdef VERTEX
void main() {
    at = Uv;
    gl_Position = vec4(Position, 1);
}
#endif
