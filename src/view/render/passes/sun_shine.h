#pragma once

#include "engine/record/math_json.h"
#include "engine/record/record.h"
#include "view/render/passes/image_effect.h"

// Glare on the side of the picture where the sun is. Not used by the game yet.
class SunShine : public ImageEffect {
public:
    Color color;
    float intensity = 1;
    float pow = 2;          // How fast the glare fades across the picture.
    bool mainLight = true;  // If false, there is no glare.
    RECORD(SunShine, color, intensity, pow, mainLight)

    SunShine() : ImageEffect(RenderFeature::AfterAll) {}

    bool CheckCanExecute() const override { return mainLight && Strength() > 0; }
    float Strength() const;

private:
    void Execute(ScenePicture& picture) override;

    Material _material{"sun_shine", Blend::Added};
};
