#pragma once

#include "engine/ui/core/canvas.h"

// Makes the canvas of its object the game's canvas, the parent of new screens. The newest CanvasUtil counts.
class CanvasUtil : public Component {
public:
    // Null once its scene has ended.
    static Ref<Canvas> GameCanvas(Scope& scope);

    // Fades the interface of a match out, to look at the town, and leaves a button that brings it back.
    static void DoHideGameCanvas(Scope& scope);

private:
    void Created() override;
};
