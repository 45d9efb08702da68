#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/core/soldier_cell.h"

// Events that tell SoldierController what happens to soldiers. Only ON_SOLDIER_TARGET_SET is raised at once, all others
// in the next tick.

// A soldier has received an order, and now has to move to the target.
struct SoldierTargetArg {
    int soldierId = 0;
    SoldierCell target;
};
struct ON_SOLDIER_TARGET_SET : EventWith<const SoldierTargetArg> {};

// An entry of ON_SOLDIER_POSITIONS, which lists all living soldiers. Raised in every tick, unless no soldier is alive.
struct SoldierPosition {
    int soldierId = 0;
    Vector2d position;
};
struct ON_SOLDIER_POSITIONS : EventWith<const std::vector<SoldierPosition>> {};

// A soldier has died. His id is free again, so a listener may spawn him again at once.
struct SoldierDeadArg {
    int soldierId = 0;
    Vector3d position;
};
struct ON_SOLDIER_DEAD : EventWith<const SoldierDeadArg> {};

// The damage that one player's soldiers of one kind have dealt in one tick.
struct SoldierDamageArg {
    int64_t playerId = 0;
    std::string_view key;  // The soldier_key_prefix of the soldiers' group.
    int64_t damage = 0;
};
struct ON_SOLDIER_DAMAGE_DEALT : EventWith<const SoldierDamageArg> {};

struct SoldierHealthArg {
    int soldierId = 0;
    int health = 0;
};
struct ON_SOLDIER_HEALTH_CHANGED : EventWith<const SoldierHealthArg> {};
