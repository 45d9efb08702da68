#pragma once

#include <vector>

#include "engine/object/component.h"

class App;
class FrameClock;
class Renderer;

// Finds out in its first seconds how fine a picture the machine draws in time, beginning with the best. After that only
// a long slow spell makes it coarser, as when the town has grown. The match never notices.
class PictureQuality : public Component {
private:
    void Started() override;
    void Updated() override;
    void Apply() const;

    const App* _app = nullptr;
    const FrameClock* _clock = nullptr;
    Renderer* _renderer = nullptr;
    size_t _level = 0;  // 0 is the best.
    int _calmRounds = 0, _slowRounds = 0;
    std::vector<float> _frameTimes;  // Of this round.
};
