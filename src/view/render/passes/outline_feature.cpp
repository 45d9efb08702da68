/*
 * Draws the outlines in one blended pass that reads the scene's depth, handing the fields to the
 * material anew each time.
 */
#include "view/render/passes/outline_feature.h"

#include <cmath>

namespace {

// The sRGB curve to linear light: 0.5 becomes about 0.214. Alpha is no light value, so Execute
// passes it unchanged.
float GammaToLinear(float value) {
    return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
}

}  // namespace

void OutlineFeature::Execute(ScenePicture& picture) {
    ProvideDepth(_material, picture);
    _material.Set("_LineThickness", lineThickness);
    _material.Set("_LineColor", Color{GammaToLinear(lineColor.r), GammaToLinear(lineColor.g),
                                      GammaToLinear(lineColor.b), lineColor.a});
    _material.Set("_Aspect", float(picture.width) / float(picture.height));
    _material.Set("_DepthFactor", depthFactor);
    picture.Cover(_material);
}
