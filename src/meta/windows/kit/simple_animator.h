#pragma once

#include <string>
#include <vector>

#include "engine/routine/routines.h"
#include "engine/ui/core/image.h"

// Not used by the game yet.
// Shows pictures one after the other in its image, while it is active.
class SimpleAnimator : public Component {
public:
    std::vector<std::string> sprites;
    Ref<Image> image;
    bool isRepeat = true;
    float interval = 0.1f;  // In seconds of scaled time.

    void RunAnim();  // Starts with the first picture.

    RECORD(SimpleAnimator, sprites, image, isRepeat, interval)

private:
    void Enabled() override { RunAnim(); }
    void Disabled() override { _running.Stop(); }
    Routine Animator();

    StartedRoutine _running;
};
