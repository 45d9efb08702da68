// Copies the scene's picture to the screen, optionally with colour grading and a fade.
#include "cover.glsl"
#switch GRADED _GradeContribution

#ifndef VERTEX
uniform sampler2D _Picture;
uniform vec4 _Fade;

// A colour cube in slices: red runs to the right, green up, blue from slice to slice.
uniform sampler2D _Grade;
uniform float _GradeContribution;

vec3 Graded(vec3 color) {
    float size = float(textureSize(_Grade, 0).y);
    float slice = color.b * (size - 1.0);
    vec2 within = (color.rg * (size - 1.0) + 0.5) / vec2(size * size, size);
    vec3 below = texture(_Grade, within + vec2(floor(slice) / size, 0)).rgb;
    vec3 above = texture(_Grade, within + vec2(ceil(slice) / size, 0)).rgb;
    return mix(below, above, fract(slice));
}

void main() {
    vec3 color = texture(_Picture, at).rgb;
#ifdef GRADED
    color = mix(color, Graded(color), _GradeContribution);
#endif
    Pixel = vec4(mix(color, _Fade.rgb, _Fade.a), 1);
}
#endif
