#pragma once

#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/table.h"
#include "sim/ecs/base/weapon_components.h"

class BuffSets;
class GameTimer;
class MatchTables;
class Scope;
class World;

// Creates the entities of weapons. To fire a weapon, call WeaponMotionSystem.
class WeaponSpawnSystem {
public:
    explicit WeaponSpawnSystem(Scope& match);

    // The player's own table. 0 means the player with the lowest id.
    const Table<WeaponConfig>& WeaponsOf(int64_t playerId) const;

    Entity Spawn(const WeaponConfig& config, const AddWeaponInfo& info);

private:
    void LayOutFlight(WeaponDataComponent& weapon, const AddWeaponInfo& info) const;
    Vector3d StartOfCircle(const WeaponDataComponent& weapon, Entity firer, Fix radius) const;

    World& _world;
    const GameTimer& _timer;
    const MatchTables& _tables;
    const BuffSets& _buffSets;
    int64_t _lowestPlayerId;
};
