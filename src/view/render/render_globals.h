#pragma once

#include "engine/object/component.h"

// Sets "UnscaledTime" in all shaders, for motion that a pause does not slow down.
class ShaderGlobalVariableUpdater : public Component {
private:
    void Updated() override;
};

// Not used by the game yet. Sets full resolution and 60 frames a second, instead of the player's settings.
class DefaultRenderQualityHelper : public Component {
private:
    void Created() override;
};
