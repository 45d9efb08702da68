#pragma once

#include <array>

#include "engine/ui/core/rect_transform.h"

// Says that the match is a replay, in place of the buttons that would change the town. Where the record ends before the
// match, they return and the player can go on, but nothing of that is kept: so the sign stays, above them.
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
