#pragma once

#include "engine/ecs/entity.h"
#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// A weapon has hit a building.
struct OnBuildingAttackedArg {
    TileIndex Index;
    int Value = 0;
    Entity Enemy;
};
struct ON_BUILDING_ATTACKED : EventWith<OnBuildingAttackedArg> {};

// A tower has hit an enemy, or killed it.
struct BuildingHurtEnemyInfo {
    int BuildingId = 0;  // The tower's tile id.
    int ConfigId = -1;   // The `id` of the tower's BuildingConfig at the time of the shot.
    Vector3d Position;   // The enemy's position.
    int Generation = 0;  // 0: the tower's own shot. 1: a shot or explosion that it caused.
    bool Crit = false;
    int Damage = 0;
    RECORD(BuildingHurtEnemyInfo, BuildingId, ConfigId, Position, Generation, Crit, Damage)
};
struct ON_BUILDING_HURT_ENEMY : EventWith<BuildingHurtEnemyInfo> {};
struct ON_BUILDING_KILL_ENEMY : EventWith<BuildingHurtEnemyInfo> {};
