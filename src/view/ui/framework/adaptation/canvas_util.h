#pragma once

#include "engine/ui/core/canvas.h"

// Makes its canvas the game's: the parent of new screens. Tips and followers use its scale. The newest one counts.
class CanvasUtil : public Component {
public:
    // Null once its scene has ended.
    static Ref<Canvas> GameCanvas(Scope& scope);

    // Fades the interface of a match out, to look at the town, and leaves a button that brings it back.
    static void DoHideGameCanvas(Scope& scope);

private:
    void Created() override;
};
