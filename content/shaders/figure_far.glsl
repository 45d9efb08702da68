// A figure in a coarser shape. Its animation does not blend between frames.
#include "figure.glsl"
