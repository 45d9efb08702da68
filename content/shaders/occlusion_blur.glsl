// Blurs the occlusion along one axis. A higher _BlurSharpness blurs less across steps in depth.
#include "cover.glsl"

#ifndef VERTEX
#include "depth.glsl"
uniform sampler2D _Occlusion;
uniform vec2 _BlurDeltaUV;
uniform float _BlurRadius;
uniform float _BlurSharpness;

void main() {
    float own = DistanceAt(PixelAt(at)), sum = 0.0, weights = 0.0;
    for (float i = -_BlurRadius; i <= _BlurRadius; ++i) {
        vec2 other = at + i * _BlurDeltaUV;
        float apart = i / _BlurRadius, behind = (DistanceAt(PixelAt(other)) - own) * _BlurSharpness;
        float weight = exp2(-apart * apart - behind * behind);
        sum += weight * textureLod(_Occlusion, other, 0.0).r;
        weights += weight;
    }
    Pixel = vec4(vec3(sum / weights), 1);
}
#endif
