// Quads of the interface that are visible only inside the shape of a mask.
#define MASKED
#include "interface.glsl"
