#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/ui/text/label.h"

// A signed number that counts to its final value, and then removes its object.
class UITextCounter : public Component {
public:
    Ref<Label> Text;

    // If an earlier count is still running, its present number is added to `from`.
    void DoCounter(float delay, float animationTime, int from, int to, std::function<void()> onComplete = {});

    RECORD(UITextCounter, Text)

private:
    int _currentCount = 0;
    Tween _sequence;
};
