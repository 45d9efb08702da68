// A figure in its finest shape. Its animation blends between frames.
#define USE_INTERPOLATION_ON
#include "figure.glsl"
