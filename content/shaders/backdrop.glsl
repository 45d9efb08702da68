// A gradient from the top to the bottom of the picture.
#include "view.glsl"

VARYING vec2 place;

#ifdef VERTEX
void main() {
    place = Uv;
    gl_Position = vec4(Position.xy, 0.9999, 1);
}
#else
uniform vec4 _TopColor = vec4(1);
uniform vec4 _BottomColor = vec4(1);
uniform float _Alpha = 1.0;
uniform float _Lamp = 1.0;

// Makes a colour warmer, and darkens it towards the edges and the bottom of the picture.
vec3 UnderTheLamp(vec3 color) {
    const vec3 Brightness = vec3(0.3, 0.6, 0.1), LampLight = vec3(1.3, 1.02, 0.72);
    vec2 way = place - vec2(0.5, 0.55);
    float light = (0.62 + 0.6 * exp(-4.5 * dot(way, way))) * mix(0.78, 1.0, smoothstep(0.24, 0.32, place.y));
    return mix(color, dot(color, Brightness) * LampLight, 0.45) * light;
}

void main() {
    vec4 color = mix(_BottomColor, _TopColor, place.y);
    Pixel = vec4(mix(color.rgb, UnderTheLamp(color.rgb), _Lamp), color.a * _Alpha);
}
#endif
