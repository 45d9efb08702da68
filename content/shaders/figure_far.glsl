// A figure in a coarser shape, which steps from frame to frame.
#include "figure.glsl"
