// Draws figures at the finest level of detail. Their animation blends between frames.
#define USE_INTERPOLATION_ON
#include "figure.glsl"
