#pragma once

#include <array>

#include "engine/record/math_json.h"
#include "engine/record/record.h"
#include "view/render/passes/image_effect.h"

// Darkens creases and the ground at the foot of things by ambient occlusion.
class AmbientOcclusion : public ImageEffect {
public:
    enum class Resolution { Full = 1, Half, Third, Quarter };
    enum class BlurType { Narrow = 1, Medium, Wide, ExtraWide };
    enum class Debug { None, AO };
    enum class PixelNormals { CameraDepthNormal, Reconstruct };

    float intensity = 1;
    Color color = {0, 0, 0, 1};
    float radius = 1;             // In world units.
    float maxRadiusPixels = 128;  // For a picture of 1920 by 1080.
    float bias = 0;
    bool useMultiBounce = true;  // Bright surfaces throw light into their own creases.
    float multiBounceInfluence = 1;
    Resolution resolution = Resolution::Half;
    BlurType blurType = BlurType::Medium;
    float blurSharpness = 0;  // The higher, the less is blurred across edges.
    Debug debug = Debug::None;
    RECORD(AmbientOcclusion, renderPassEvent, renderPassInput, intensity, color, radius, maxRadiusPixels, bias,
           useMultiBounce, multiBounceInfluence, resolution, blurType, blurSharpness, debug)

    AmbientOcclusion() : AmbientOcclusion(RenderFeature::AfterSolid, DepthInput | NormalsInput | ColorInput) {}

    bool CheckCanExecute() const override { return intensity > 0; }

    // Whether normals are drawn with the scene (see renderPassInput) or computed from the depth.
    PixelNormals pixelNormals() const {
        return renderPassInput & NormalsInput ? PixelNormals::CameraDepthNormal : PixelNormals::Reconstruct;
    }

    // Returns the occlusion picture's width for the scene's width, or its height for the scene's height.
    int TargetSize(int pixels) const;
    virtual float MaxRadiusPixels(int width, int height) const;

    // Noise for the samples: red turns their directions, green moves them outwards. `x` and `y` are from 0 to 3.
    virtual Color NoiseAt(int x, int y) const;

protected:
    AmbientOcclusion(RenderFeature::Stage stage, int inputs) : ImageEffect(stage) { renderPassInput = inputs; }

private:
    virtual float BlurStep(int pixels) const { return 1 / float(TargetSize(pixels)); }

    void Execute(ScenePicture& picture) override;
    void ReleaseTargets() override;
    void FindOcclusion(ScenePicture& picture, const Target& into);
    void Blur(ScenePicture& picture, Vector2 step, const Target& from, const Target& into);
    void Composite(ScenePicture& picture, const Target& occlusion);
    Target MakeNoise() const;

    Material _occlusion{"occlusion"}, _blur{"occlusion_blur"}, _composite{"occlusion_composite"};
    std::array<Target, 2> _targets;
};

// Not used by the game yet. Ambient occlusion over the finished picture.
class CameraAmbientOcclusion : public AmbientOcclusion {
public:
    CameraAmbientOcclusion() : AmbientOcclusion(RenderFeature::AfterAll, DepthInput | ColorInput) {}

    float MaxRadiusPixels(int, int) const override { return maxRadiusPixels; }
    Color NoiseAt(int x, int y) const override;

private:
    float BlurStep(int pixels) const override { return 1 / float(pixels); }
};
