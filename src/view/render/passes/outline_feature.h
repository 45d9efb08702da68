#pragma once

#include "engine/record/math_json.h"
#include "engine/record/record.h"
#include "view/render/passes/image_effect.h"

// Draws outlines around solid things.
class OutlineFeature : public ImageEffect {
public:
    float lineThickness = 0.002f;  // As a part of the picture's height.
    float depthFactor = 1;         // Higher values also outline smaller steps in depth.
    Color lineColor = {0, 0, 0, 1};
    RECORD(OutlineFeature, renderPassInput, cameraType, renderPassEvent, lineThickness, depthFactor, lineColor)

    OutlineFeature() : ImageEffect(RenderFeature::AfterSolid) {}

    bool CheckCanExecute() const override { return lineThickness > 0; }
    const Material& GetMaterial() const { return _material; }

private:
    void Execute(ScenePicture& picture) override;

    Material _material{"outline", Blend::Mixed};  // Blending needs no copy of the picture.
};
