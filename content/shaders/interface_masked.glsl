// Quads of the interface that show only within the shape of a mask.
#define MASKED
#include "interface.glsl"
