// For passes over a whole picture.
#include "view.glsl"

VARYING vec2 at;  // From (0, 0) in the lower left corner to (1, 1).

#ifdef VERTEX
void main() {
    at = Uv;
    gl_Position = vec4(Position, 1);
}
#endif
