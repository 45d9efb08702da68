// Ripples that rise through the picture, like hot air.
#include "cover.glsl"

#ifndef VERTEX
#include "wave.glsl"
uniform sampler2D _Picture;
uniform float Time;
uniform float _Strength = 0.0012;

void main() {
    float rising = at.y * 14.0 - Time * 0.7 + 0.3 * Wave(at.x * 5.0 + Time * 0.2);
    Pixel = texture(_Picture, at + _Strength * vec2(Wave(rising), Wave(rising * 0.6 + at.x * 9.0)));
}
#endif
