// The scene's picture comes to the screen.
#include "cover.glsl"

#ifndef VERTEX
uniform sampler2D _Picture;
uniform vec4 _Fade;

void main() {
    vec3 color = texture(_Picture, at).rgb;
    Pixel = vec4(mix(color, _Fade.rgb, _Fade.a), 1);
}
#endif
