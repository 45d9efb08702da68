// What grows: Uv.y tells how far the wind moves a corner.
#define SWAYS
#include "standard.glsl"
