#pragma once

#include <array>

#include "engine/ui/core/rect_transform.h"

// Tells that the match is a replay, and hides the buttons that would change the town. If the record ends before the
// match does, the player can go on, but nothing is saved.
class ReplaySign : public Component {
public:
    void Leave();

    RECORD(ReplaySign)
    HANDLERS(ReplaySign, Leave)

private:
    void Started() override;
    void Updated() override;
    std::array<Ref<RectTransform>, 2> HiddenHolders() const;

    bool _hidesButtons = false;
};
