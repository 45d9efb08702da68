#define UNTEXTURED
#include "interface.glsl"
