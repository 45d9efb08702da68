// The quads of the interface, with positions in pixels and premultiplied colours.
#include "view.glsl"

VARYING vec4 color;
VARYING vec3 atAndGray;

#ifdef VERTEX
void main() {
    color = VertexColor;
    atAndGray = vec3(Uv, Normal.x);
    gl_Position = vec4(Position.xy * PictureSize.zw * 2.0 - 1.0, 0, 1);
}
#else
uniform sampler2D _Texture;
#ifdef MASKED
uniform sampler2D _Mask;
uniform vec3 _MaskU;
uniform vec3 _MaskV;
#endif

void main() {
    Pixel = color;
#ifndef UNTEXTURED
    Pixel *= texture(_Texture, atAndGray.xy);
#endif
    Pixel.rgb = mix(Pixel.rgb, dot(Pixel.rgb, vec3(0.3, 0.59, 0.11)) * vec3(1, 0.96, 0.9), atAndGray.z);
#ifdef MASKED
    vec3 pixel = vec3(gl_FragCoord.xy, 1);
    Pixel *= texture(_Mask, vec2(dot(pixel, _MaskU), dot(pixel, _MaskV))).a;
#endif
}
#endif
