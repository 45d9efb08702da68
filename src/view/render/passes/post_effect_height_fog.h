#pragma once

#include "engine/record/math_json.h"
#include "engine/record/record.h"
#include "view/render/passes/image_effect.h"

// Drifting fog up to the height `top`, thickest at `bottom` and below. Not used by the game yet.
class PostEffectHeightFog : public ImageEffect {
public:
    enum class ResolutionScale { Full = 1, Half = 2, Quarter = 4, Eighth = 8 };

    ResolutionScale resolutionScale = ResolutionScale::Full;
    float density = 1, densityPow = 1;
    Color colorTop, colorBottom;
    float top = 5, bottom = 0;
    Vector3 direction = {0, 0, 1};
    float speed = 0.05f;
    float scale = 5, pow = 2;  // The size of the fog's patches, and their contrast.
    bool mainLight = true;     // Whether the scene's sun colours it.
    RECORD(PostEffectHeightFog, resolutionScale, density, densityPow, colorTop, colorBottom, top, bottom, direction,
           speed, scale, pow, mainLight)
    std::shared_ptr<const Texture> noiseTexture;  // The fog's opacity is multiplied by the red channel.

    PostEffectHeightFog() : ImageEffect(RenderFeature::AfterAll) {}

    const Texture* FogTexture() const { return _target.get(); }

private:
    void Execute(ScenePicture& picture) override;
    void ReleaseTargets() override;

    Material _fog{"height_fog"}, _composite{"height_fog_composite", Blend::Mixed};
    Target _target;
};
