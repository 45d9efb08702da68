#pragma once

#include "engine/ui/core/canvas.h"

// Makes its canvas the game's: the parent of new screens, whose scale tips and followers go by. The last one counts.
class CanvasUtil : public Component {
public:
    // Null once its scene has ended.
    static Ref<Canvas> GameCanvas(Scope& scope);

    // Fades the interface of a match out, to look at the town, and leaves a button that brings it back.
    static void DoHideGameCanvas(Scope& scope);

private:
    void Created() override;
};
