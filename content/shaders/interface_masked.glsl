#define MASKED
#include "interface.glsl"
