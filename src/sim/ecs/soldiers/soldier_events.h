#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/core/soldier_cell.h"

// What the soldiers' entities report to the keeper of their records. All but the first come in the follow-ups, in the
// order in which they stand here, and tell of the last tick's passes.

// An order has reached a soldier, who is now forced to move there.
struct SoldierTargetArg {
    int soldierId = 0;
    SoldierCell target;
};
struct ON_SOLDIER_TARGET_SET : EventWith<const SoldierTargetArg> {};

// Where all living soldiers stand, in every tick.
struct SoldierPosition {
    int soldierId = 0;
    Vector2d position;
};
struct ON_SOLDIER_POSITIONS : EventWith<const std::vector<SoldierPosition>> {};

// The id is free again: a listener may spawn the soldier anew at once.
struct SoldierDeadArg {
    int soldierId = 0;
    Vector3d position;
};
struct ON_SOLDIER_DEAD : EventWith<const SoldierDeadArg> {};

// What the soldiers of one kind dealt together.
struct SoldierDamageArg {
    int64_t playerId = 0;
    std::string_view key;  // The prefix of their group's row.
    int64_t damage = 0;
};
struct ON_SOLDIER_DAMAGE_DEALT : EventWith<const SoldierDamageArg> {};

// The health of a living soldier has changed.
struct SoldierHealthArg {
    int soldierId = 0;
    int health = 0;
};
struct ON_SOLDIER_HEALTH_CHANGED : EventWith<const SoldierHealthArg> {};
