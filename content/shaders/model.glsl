// What the packer built, whose windows and lamps shine in the dark as far as Uv.x says: by LampLight, clear by day.
#define LAMPS
#include "standard.glsl"
