// For meshes that only throw shadows. They stand a little behind what they stand for, as the sun sees it, so that their
// other shape does not darken it.
#include "view.glsl"

#ifdef VERTEX
void main() { gl_Position = ToPicture * vec4(InWorld(Position) - ToSun.xyz * 0.6, 1); }
#else
void main() { Pixel = vec4(0); }
#endif
