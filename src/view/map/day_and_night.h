#pragma once

#include <array>

#include "engine/motion/tweens.h"
#include "engine/object/component.h"
#include "sim/data/map_rows.h"
#include "view/map/day_phase.h"

// Lights the match as the time of its day and the season want it: scene.Need<DayAndNight>().
class DayAndNight : public Component {
public:
    bool IsNight() const { return _phase.IsNight(); }

private:
    using Look = EnvironmentArgConfig;

    void Started() override;
    void Updated() override;

    void ColorGround();
    int MatchSeconds() const;
    int FindLook() const;
    void Show(float part);

    const EnvironmentConfig* _environment = nullptr;
    std::span<const int> _lengths;
    std::array<const Look*, 4> _looks = {};  // Of the first season by day and by night, then of the second.

    DayPhase _phase;
    int _from = 0, _to = 0;  // Looks, of which one turns into the other.
    Tween _change;
};
