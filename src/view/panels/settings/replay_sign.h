#pragma once

#include <array>

#include "engine/ui/core/rect_transform.h"

// Tells that the match is a replay. Until the record ends, hides the buttons that would change the town.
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
