// A figure in its finest shape, which blends from frame to frame.
#define USE_INTERPOLATION_ON
#include "figure.glsl"
