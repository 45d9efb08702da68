// Ambient occlusion: 1 where nothing rises above the surface, otherwise less.
#include "cover.glsl"

#ifndef VERTEX
#include "depth.glsl"
uniform sampler2D _Normals;
uniform float _Reconstruct;  // 1 computes the normals from the depth.
uniform sampler2D _NoiseTex;
uniform vec4 _UVToView;
uniform float _Radius;  // In pixels, at a distance of 1.
uniform float _MaxRadiusPixels;
uniform float _AngleBias;
uniform float _NegInvRadius2;
uniform float _AOmultiplier;

const int Directions = 6, Steps = 3;

vec3 InView(ivec2 pixel) {
    float away = DistanceAt(pixel);
    vec2 across = (vec2(pixel) + 0.5) * PictureSize.zw * _UVToView.xy + _UVToView.zw;
    return vec3(HasPerspective() ? across * away : across, away);
}

// Returns the surface's direction along `axis`. Of the two neighbours, uses the one with the more similar depth,
// because the other one may be on another surface.
vec3 Tangent(vec3 place, ivec2 pixel, ivec2 axis) {
    vec3 ahead = InView(pixel + axis) - place, behind = place - InView(pixel - axis);
    return abs(ahead.z) < abs(behind.z) ? ahead : behind;
}

vec3 NormalAt(vec3 place, ivec2 pixel) {
    vec4 drawn = _Reconstruct > 0.0 ? vec4(0) : texelFetch(_Normals, pixel, 0);
    if (drawn.a == 0.0) return normalize(cross(Tangent(place, pixel, ivec2(1, 0)), Tangent(place, pixel, ivec2(0, 1))));
    vec3 right = CameraRight.xyz, up = CameraUp.xyz, normal = (drawn.xyz * 2.0 - 1.0) * mat3(right, -up, cross(right, up));
    return faceforward(normal, place, normal);
}

void main() {
    ivec2 pixel = clamp(PixelAt(at), ivec2(1), ivec2(PictureSize.xy) - 2);
    vec3 place = InView(pixel);
    vec3 normal = NormalAt(place, pixel);
    vec2 noise = texelFetch(_NoiseTex, ivec2(gl_FragCoord.xy) & 3, 0).rg;
    float stride = min(HasPerspective() ? _Radius / place.z : _Radius, _MaxRadiusPixels) / float(Steps);

    float occlusion = 0.0;
    for (int direction = 0; direction < Directions; ++direction) {
        float angle = 6.2831853 * (float(direction) + noise.x) / float(Directions);
        vec2 along = vec2(cos(angle), sin(angle));
        for (int i = 0; i < Steps; ++i) {
            ivec2 other = pixel + ivec2(round(along * (1.0 + stride * (float(i) + noise.y))));
            vec3 way = InView(clamp(other, ivec2(0), ivec2(PictureSize.xy) - 1)) - place;
            float squared = dot(way, way) + 1e-6;
            float rise = dot(normal, way) * inversesqrt(squared) - _AngleBias;
            occlusion += max(rise, 0.0) * max(1.0 + squared * _NegInvRadius2, 0.0);
        }
    }
    Pixel = vec4(vec3(1.0 - occlusion * _AOmultiplier / float(Directions * Steps)), 1);
}
#endif
