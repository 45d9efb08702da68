/*
 * Darkens creases in the finished picture in four steps: it finds the occlusion from depth and
 * normals, blurs it along one axis, then along the other, and blends it over the picture. Two
 * targets are passed back and forth, because each blur reads one while it writes the other. The
 * result ends in the first target, where the last step expects it. The targets are fitted to the
 * picture's size before each run.
 */
#include "view/render/passes/ambient_occlusion.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int OcclusionNoiseSize = 4;
constexpr float OcclusionNoise[2 * OcclusionNoiseSize * OcclusionNoiseSize] = {
    0.556725f, 0.005520f, 0.708315f, 0.583199f, 0.236644f, 0.992380f, 0.981091f, 0.119804f,
    0.510866f, 0.560499f, 0.961497f, 0.557862f, 0.539955f, 0.332871f, 0.417807f, 0.920779f,
    0.730747f, 0.076690f, 0.008562f, 0.660104f, 0.428921f, 0.511342f, 0.587871f, 0.906406f,
    0.437980f, 0.620309f, 0.062196f, 0.119485f, 0.235646f, 0.795892f, 0.044437f, 0.617311f};

constexpr float FullHdPixels = 1920 * 1080;
constexpr float LeastMaxRadiusPixels = 16;
constexpr float IntensityOnScreen = 0.45454547f;  // Adapts the intensity to the picture's gamma-encoded colours.

}  // namespace

int AmbientOcclusion::TargetSize(int pixels) const {
    // The value of `resolution` is the divisor. Odd sizes are made even first, so 1081 pixels at a
    // divisor of 2 give 541, and the result never falls below 1.
    return resolution > Resolution::Full ? std::max((pixels + pixels % 2) / int(resolution), 1) : pixels;
}

float AmbientOcclusion::MaxRadiusPixels(int width, int height) const {
    // Scales with the root of the pixel count: 3840 x 2160 has four times the pixels of Full HD
    // and so doubles the radius.
    return std::max(LeastMaxRadiusPixels, std::sqrt(float(width) * float(height) / FullHdPixels) * maxRadiusPixels);
}

Color AmbientOcclusion::NoiseAt(int x, int y) const {
    // The table holds two numbers for each pixel, column by column: pixel (1, 2) starts at 2 * (4
    // + 2) = 12.
    const int first = 2 * (OcclusionNoiseSize * x + y);
    return {OcclusionNoise[first], OcclusionNoise[first + 1], 0, 1};
}

void AmbientOcclusion::Execute(ScenePicture& picture) {
    for (Target& target : _targets) Fit(target, TargetSize(picture.width), TargetSize(picture.height));
    FindOcclusion(picture, _targets[0]);
    Blur(picture, {BlurStep(picture.width), 0}, _targets[0], _targets[1]);
    Blur(picture, {0, BlurStep(picture.height)}, _targets[1], _targets[0]);
    Composite(picture, _targets[0]);
}

void AmbientOcclusion::ReleaseTargets() {
    _targets = {};
    // The materials still refer to the textures of the last run, so emptying the list alone would
    // not free them.
    for (Material* material : {&_blur, &_composite}) material->Set("_Occlusion", Target());
    _occlusion.Set("_Normals", Target());
}

void AmbientOcclusion::FindOcclusion(ScenePicture& picture, const Target& into) {
    const float height = float(picture.height), aspect = float(picture.width) / height;
    const Camera& camera = picture.camera;
    // Half the height of the view, for a perspective camera at distance 1. A field of view of 90
    // degrees gives 1.
    const float half =
        camera.orthographicSize > 0 ? camera.orthographicSize : std::tan(Radians(camera.fieldOfView) / 2);
    ProvideDepth(_occlusion, picture);
    if (!_occlusion.Has("_NoiseTex")) _occlusion.Set("_NoiseTex", MakeNoise());
    const Target normals = pixelNormals() == PixelNormals::CameraDepthNormal ? picture.Normals() : Target();
    _occlusion.Set("_Normals", normals);
    // Without a texture of normals, the shader is told to work them out itself.
    _occlusion.Set("_Reconstruct", float(!normals));
    // Scale and offset that turn texture coordinates into view positions: u from 0 to 1 becomes
    // -half * aspect to half * aspect, and v runs from half down to -half.
    _occlusion.Set("_UVToView", Vector4{2 * half * aspect, -2 * half, -half * aspect, half});
    // The view is 2 * half units high, so at 1080 pixels and half = 1 a unit covers 540 pixels,
    // and a radius of 1 gives 270.
    _occlusion.Set("_Radius", radius * 0.5f * height / (2 * half));
    _occlusion.Set("_MaxRadiusPixels", MaxRadiusPixels(picture.width, picture.height));
    _occlusion.Set("_AngleBias", bias);
    // The radius must not be 0 here, and the bias below must stay under 1, or these divisions have
    // no usable result.
    _occlusion.Set("_NegInvRadius2", -1 / (radius * radius));
    _occlusion.Set("_AOmultiplier", 2 / (1 - bias));
    picture.Cover(_occlusion, *into);
}

void AmbientOcclusion::Blur(ScenePicture& picture, Vector2 step, const Target& from, const Target& into) {
    ProvideDepth(_blur, picture);
    _blur.Set("_Occlusion", from);
    _blur.Set("_BlurDeltaUV", step);
    _blur.Set("_BlurRadius", float(blurType));
    _blur.Set("_BlurSharpness", blurSharpness);
    picture.Cover(_blur, *into);
}

void AmbientOcclusion::Composite(ScenePicture& picture, const Target& occlusion) {
    _composite.Set("_Picture", picture.Colors());
    _composite.Set("_Occlusion", occlusion);
    _composite.Set("_Intensity", intensity * IntensityOnScreen);
    _composite.Set("_AOColor", color);
    _composite.Set("_MultiBounceInfluence", useMultiBounce ? multiBounceInfluence : 0);
    _composite.Set("_Debug", float(debug));
    picture.Cover(_composite);
}

ImageEffect::Target AmbientOcclusion::MakeNoise() const {
    const auto noise = std::make_shared<Texture>(OcclusionNoiseSize, OcclusionNoiseSize,
                                                 TextureOptions{.repeated = true, .precise = true});
    for (int y = 0; y < OcclusionNoiseSize; ++y) {
        for (int x = 0; x < OcclusionNoiseSize; ++x) noise->SetPixel(x, y, NoiseAt(x, y));
    }
    return noise;
}

Color CameraAmbientOcclusion::NoiseAt(int x, int y) const {
    // Red takes each of the 16 steps from 0 to 15/16 once in the 4 x 4 square, and green repeats
    // along diagonals. Pixel (1, 2) gets 7/16 and 1/4. Adding 4 keeps the remainder from being
    // negative when x is greater than y.
    return {(float(x) + float((x + y) % 4) / 4) / 4, float((y - x + 4) % 4) / 4, 0, 1};
}
