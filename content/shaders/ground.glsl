// The land: coloured tile by tile, by textures that hold the two seasons; sand where Uv.x is 1. The corners' own colours
// change it a little.
#define TILE_COLORS
#include "standard.glsl"
