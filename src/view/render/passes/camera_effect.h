#pragma once

#include <optional>
#include <string>

#include "engine/record/record.h"
#include "view/render/passes/image_effect.h"

// An effect that a ScreenEffectSwitch turns on and off by its key.
class CameraEffect : public ImageEffect {
public:
    std::string key;
    bool active = false;
    RECORD(CameraEffect, key, active)

    bool CheckCanExecute() const override { return active; }

protected:
    CameraEffect() : ImageEffect(RenderFeature::AfterAll) {}

private:
    void Started() override;
};

// The picture shimmers as in hot air.
class HeatDistortion : public CameraEffect {
public:
    std::optional<Material> material = Material("heat_distortion");

    bool CheckCanExecute() const override { return active && material; }

private:
    void Execute(ScenePicture& picture) override;
};
