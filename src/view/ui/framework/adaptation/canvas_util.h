#pragma once

#include "engine/ui/core/canvas.h"

// Makes the canvas on its object the parent of new screens. A newer CanvasUtil replaces an older one.
class CanvasUtil : public Component {
public:
    // Null once its scene has ended.
    static Ref<Canvas> GameCanvas(Scope& scope);

    // Fades out the interface of a match, so that the player sees the whole town. A button brings it back.
    static void DoHideGameCanvas(Scope& scope);

private:
    void Created() override;
};
