// The quads of the interface that have no texture.
#define UNTEXTURED
#include "interface.glsl"
