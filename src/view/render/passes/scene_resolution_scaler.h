#pragma once

#include "engine/draw/texture.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

// Not used by the game yet. Draws the scene at `renderScale` times the screen's size.
class SceneResolutionScaler : public Component {
public:
    float renderScale = 1;
    TextureFilter filterMode = TextureFilter::Point;
    RECORD(SceneResolutionScaler, renderScale, filterMode)

private:
    void Enabled() override { Apply(); }
    void LateUpdated() override { Apply(); }
    void Disabled() override;
    void Apply();
};
