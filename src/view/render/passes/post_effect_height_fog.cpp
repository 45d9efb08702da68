/*
 * Draws fog into a target of its own, which may be smaller than the picture, and then blends that
 * target over the picture. The order matters, because the second pass reads what the first has
 * drawn.
 */
#include "view/render/passes/post_effect_height_fog.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "view/render/passes/frustum_corners.h"

void PostEffectHeightFog::Execute(ScenePicture& picture) {
    const Vector3 forward = picture.camera.rotation * Vector3{0, 0, 1};
    ProvideDepth(_fog, picture);
    _fog.Set("_FrustumCornersRay", FrustumCornersRay(picture.camera, float(picture.width) / float(picture.height)));
    _fog.Set("_CameraWorldDir", Vector4{forward.x, forward.y, forward.z, 0});
    _fog.Set("_FogDensity", density);
    _fog.Set("_DensityPow", densityPow);
    _fog.Set("_FogColorBottom", colorBottom);
    _fog.Set("_FogColorTop", colorTop);
    _fog.Set("_FogBottom", bottom);
    _fog.Set("_FogTop", top);
    _fog.Set("_FogDirection", Vector4{direction.x, direction.y, direction.z, 0});
    _fog.Set("_FogSpeed", speed);
    _fog.Set("_FogScale", scale);
    _fog.Set("_FogPow", pow);
    _fog.Set("_MainLightColor", mainLight ? GetScope().Get<Surroundings>().sunColor : Color{});
    _fog.Set("_NoiseTex", noiseTexture);
    // At Quarter, a picture of 1920 by 1080 gets fog of 480 by 270. The lower limit of 1 prevents
    // a division by zero.
    const int divisor = std::max(int(resolutionScale), 1);
    picture.Cover(_fog, *Fit(_target, picture.width / divisor, picture.height / divisor));

    // Set each time, because Fit may have replaced the target.
    _composite.Set("_FogTex", _target);
    picture.Cover(_composite);
}

void PostEffectHeightFog::ReleaseTargets() {
    _target = {};
    // The material is given the empty target too, so that it no longer refers to the released one.
    _composite.Set("_FogTex", _target);
}
