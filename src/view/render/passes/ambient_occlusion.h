#pragma once

#include <array>

#include "engine/record/math_json.h"
#include "engine/record/record.h"
#include "view/render/passes/image_effect.h"

// Darkens creases and the ground at the foot of things: horizon-based ambient occlusion, found in a smaller
// picture, blurred along each axis and laid over all that is solid.
class AmbientOcclusion : public ImageEffect {
public:
    enum class Resolution { Full = 1, Half, Third, Quarter };
    enum class BlurType { Narrow = 1, Medium, Wide, ExtraWide };
    enum class Debug { None, AO };
    enum class PixelNormals { CameraDepthNormal, Reconstruct };

    float intensity = 1;
    Color color = {0, 0, 0, 1};
    float radius = 1;             // In the world.
    float maxRadiusPixels = 128;  // In a picture of 1920 by 1080.
    float bias = 0;
    bool useMultiBounce = true;  // Bright surfaces throw light into their own creases.
    float multiBounceInfluence = 1;
    Resolution resolution = Resolution::Half;
    BlurType blurType = BlurType::Medium;
    float blurSharpness = 0;  // How little of the blur crosses an edge.
    Debug debug = Debug::None;
    RECORD(AmbientOcclusion, renderPassEvent, renderPassInput, intensity, color, radius, maxRadiusPixels, bias,
           useMultiBounce, multiBounceInfluence, resolution, blurType, blurSharpness, debug)

    AmbientOcclusion() : AmbientOcclusion(RenderFeature::AfterSolid, DepthInput | NormalsInput | ColorInput) {}

    bool CheckCanExecute() const override { return intensity > 0; }

    // Whether the scene's normals are drawn for it, as renderPassInput says, or found from the depth.
    PixelNormals pixelNormals() const {
        return renderPassInput & NormalsInput ? PixelNormals::CameraDepthNormal : PixelNormals::Reconstruct;
    }

    // For a picture of that many pixels.
    int TargetSize(int pixels) const;
    virtual float MaxRadiusPixels(int width, int height) const;

    // For each of 4 by 4 pixels: how its directions are turned, and where along them its samples begin.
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

// Not used by the game yet.
// Ambient occlusion over the finished picture, with an even pattern for noise and radii that do not grow with the
// picture.
class CameraAmbientOcclusion : public AmbientOcclusion {
public:
    CameraAmbientOcclusion() : AmbientOcclusion(RenderFeature::AfterAll, DepthInput | ColorInput) {}

    float MaxRadiusPixels(int, int) const override { return maxRadiusPixels; }
    Color NoiseAt(int x, int y) const override;

private:
    float BlurStep(int pixels) const override { return 1 / float(pixels); }
};
