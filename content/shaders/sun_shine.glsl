// Adds light to the picture from the sun's side.
#include "cover.glsl"

#ifndef VERTEX
uniform vec2 _LightDir;
uniform vec4 _MainLightColor;
uniform vec4 _Color;
uniform float _Intensity;
uniform float _Pow;

void main() {
    float towardsSun = clamp(0.35 + 0.7 * dot(at - 0.5, _LightDir), 0.001, 1.0);
    Pixel = vec4(_MainLightColor.rgb * _Color.rgb, _Color.a * _Intensity * pow(towardsSun, _Pow));
}
#endif
