#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Not used by the game yet. Destroys an effect's object after `Duration`, by the match's clock.
class WeaponEffectDataComponent : public Component {
public:
    float Duration = 1;
    float StartTime = 0;  // Set by the code that makes the object.
    RECORD(WeaponEffectDataComponent, Duration, StartTime)

private:
    void Updated() override;
};
