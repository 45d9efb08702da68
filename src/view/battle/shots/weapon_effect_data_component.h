#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Destroys an effect's object after `Duration` seconds of match time. Not used by the game yet.
class WeaponEffectDataComponent : public Component {
public:
    float Duration = 1;
    float StartTime = 0;  // The match time when the effect began.
    RECORD(WeaponEffectDataComponent, Duration, StartTime)

private:
    void Updated() override;
};
