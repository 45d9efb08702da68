// Draws outlines around things. The lines cover the background, not the things themselves.
#include "cover.glsl"

#ifndef VERTEX
#include "depth.glsl"
uniform vec4 _LineColor;  // A linear colour.
uniform float _LineThickness;
uniform float _Aspect;
uniform float _DepthFactor;

void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    ivec2 reach = max(ivec2(round(vec2(_LineThickness / _Aspect, _LineThickness) * PictureSize.xy)), 1);
    ivec2 right = ivec2(reach.x, 0), up = ivec2(0, reach.y);
    float around = min(DistanceAt(pixel - right) + DistanceAt(pixel + right), DistanceAt(pixel - up) + DistanceAt(pixel + up));
    float behind = 2.0 * DistanceAt(pixel) - around;
    Pixel = vec4(pow(_LineColor.rgb, vec3(1.0 / 2.2)), _LineColor.a * smoothstep(0.25, 0.6, behind * _DepthFactor));
}
#endif
