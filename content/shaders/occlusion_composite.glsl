#include "cover.glsl"

#ifndef VERTEX
uniform sampler2D _Picture;
uniform sampler2D _Occlusion;
uniform vec4 _AOColor;
uniform float _Intensity;
uniform float _MultiBounceInfluence;
uniform float _Debug;  // 1 shows only the occlusion.

// Brightens creases of pale surfaces, which reflect the light several times.
vec3 Bounced(float open, vec3 albedo) { return open / (1.0 - 0.7 * min(albedo, 1.0) * (1.0 - open)); }

void main() {
    vec4 color = texture(_Picture, at);
    float open = pow(max(texture(_Occlusion, at).r, 0.001), _Intensity);
    vec3 light = mix(vec3(open), Bounced(open, color.rgb * color.rgb), _MultiBounceInfluence);
    Pixel = vec4(mix(color.rgb, vec3(1), _Debug) * mix(_AOColor.rgb, vec3(1), light), color.a);
}
#endif
