#pragma once

#include "engine/object/component.h"

// Sets "UnscaledTime" in all shaders, for motion that a pause does not slow down. One updater serves all scenes.
class ShaderGlobalVariableUpdater : public Component {
private:
    void Updated() override;
};

// Sets up a scene that does not follow the player's settings. Not used by the game yet.
class DefaultRenderQualityHelper : public Component {
private:
    void Created() override;
};
