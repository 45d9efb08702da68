#pragma once

#include "engine/ecs/entity.h"
#include "sim/ecs/base/unit_components.h"

class BuffSet;
struct WeaponConfig;

// What a weapon carries, and how one is asked for.

struct BuildingSource {
    int Index = -1;  // Its tile id; -1: no building.
    int ConfigId = -1;
    RECORD(BuildingSource, Index, ConfigId)
};

// Who fired, as it was at the launch.
struct WeaponSourceComponent {
    int64_t PlayerId = 0;  // 0: an enemy or an explosion, which use the rows of the match's lowest player id.
    Entity FromEntity;
    BuildingSource Building;
    int CurrentHealth = 0, MaxHealth = 0;
    bool AlwaysCrit = false;
    int CurrentGroupUnitCount = 0, AllUnitCount = 0, SameTagCount = 0, NearbyEnemyCount = 0;
    RECORD(WeaponSourceComponent, PlayerId, Building, CurrentHealth, MaxHealth, AlwaysCrit, CurrentGroupUnitCount,
           AllUnitCount, SameTagCount, NearbyEnemyCount)
};

struct WeaponDataComponent {
    int ConfigId = 0;
    const WeaponConfig* Config = nullptr;
    const BuffSet* Buffs = nullptr;  // Its firer's.
    Vector3d Start, End;
    Fix StartMovingTime;
    Fix LastHitTime = -1;  // Of one that hurts along its path.
    Vector3d LastHitPosition;
    bool Arrived = false;
    bool FirstBorn = true;  // Until its first step.
    Fix DestroyLeft;        // Seconds that it stays when it has arrived.
    int Generation = 0;     // 0: fired by a unit; more: by a weapon or a buff.
    int HitCount = 0;       // Ticks in which it hit.
    Fix RealSpeed = -1, RealDistance = -1;
    int RealAtk = 0;  // 0, also for the radius: as its row says.
    Fix RealRadius;
    RECORD(WeaponDataComponent, ConfigId, Start, End, StartMovingTime, LastHitTime, LastHitPosition, Arrived, FirstBorn,
           DestroyLeft, Generation, HitCount, RealSpeed, RealDistance, RealAtk, RealRadius)
};

struct AddWeaponInfo {
    Vector3d StartPosition, TargetPosition;
    int Generation = 0;
    const BuffSet* Buffs = nullptr;  // Null: without buffs.
    Fix RealSpeed;                   // 0, also for the next three: as its row says.
    Fix DistanceDiff;
    int RealAtk = 0;
    Fix RealRadius;
    WeaponSourceComponent WeaponSource;
    RECORD(AddWeaponInfo, StartPosition, TargetPosition, Generation, RealSpeed, DistanceDiff, RealAtk, RealRadius,
           WeaponSource)
};

// A pass cannot launch a weapon itself.
struct WeaponSpawnCommand {
    int ID = 0;
    AddWeaponInfo Info;
    RECORD(WeaponSpawnCommand, ID, Info)
};
