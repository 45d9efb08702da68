#pragma once

#include <vector>

#include "engine/object/component.h"

// Finds out in its first seconds how fine a picture the machine draws in time, and then leaves it at that. It begins
// with the best. The match never notices.
class PictureQuality : public Component {
private:
    void Started() override { Apply(); }
    void Updated() override;
    void Apply() const;

    size_t _level = 0;  // 0 is the best.
    int _calmRounds = 0;
    std::vector<float> _frameTimes;  // Of this round.
};
