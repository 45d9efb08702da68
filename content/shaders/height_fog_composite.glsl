#include "cover.glsl"

#ifndef VERTEX
uniform sampler2D _FogTex;

void main() { Pixel = texture(_FogTex, at); }
#endif
