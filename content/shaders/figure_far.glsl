// A figure in a coarser shape. Its animation steps from frame to frame.
#include "figure.glsl"
