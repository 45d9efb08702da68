#pragma once

#include "engine/ecs/entity.h"
#include "sim/ecs/base/unit_components.h"

class BuffSet;
struct WeaponConfig;

struct BuildingSource {
    int Index = -1;  // The building's tile id. -1: no building.
    int ConfigId = -1;
    RECORD(BuildingSource, Index, ConfigId)
};

// The unit that fired the weapon, at the time of the launch.
struct WeaponSourceComponent {
    int64_t PlayerId = 0;  // 0: belongs to no player, and uses the tables of the player with the lowest id.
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
    const BuffSet* Buffs = nullptr;  // The buffs that apply to the weapon.
    Vector3d Start, End;
    Fix StartMovingTime;
    Fix LastHitTime = -1;  // For weapons that hurt along their path.
    Vector3d LastHitPosition;
    bool Arrived = false;
    bool FirstBorn = true;  // True until WeaponMotionSystem first moves the weapon.
    Fix DestroyLeft;        // Seconds until an arrived weapon is removed.
    int Generation = 0;     // 0: fired by a unit. Above 0: caused by a weapon or by some buffs.
    int HitCount = 0;       // The number of ticks in which it has hit an enemy.
    Fix RealSpeed = -1, RealDistance = -1;
    int RealAtk = 0;  // 0: the attack in the weapon's row.
    Fix RealRadius;   // 0: the radius in the weapon's row.
    RECORD(WeaponDataComponent, ConfigId, Start, End, StartMovingTime, LastHitTime, LastHitPosition, Arrived, FirstBorn,
           DestroyLeft, Generation, HitCount, RealSpeed, RealDistance, RealAtk, RealRadius)
};

struct AddWeaponInfo {
    Vector3d StartPosition, TargetPosition;
    int Generation = 0;
    const BuffSet* Buffs = nullptr;  // Null: without buffs.
    Fix RealSpeed;                   // 0 or less: the speed in the weapon's row.
    Fix DistanceDiff;                // Added to the flight distance of weapons that hurt along their path.
    int RealAtk = 0;                 // 0: the attack in the weapon's row.
    Fix RealRadius;                  // 0: the radius in the weapon's row.
    WeaponSourceComponent WeaponSource;
    RECORD(AddWeaponInfo, StartPosition, TargetPosition, Generation, RealSpeed, DistanceDiff, RealAtk, RealRadius,
           WeaponSource)
};

// A weapon to launch in AfterAllUpdate.
struct WeaponSpawnCommand {
    int ID = 0;
    AddWeaponInfo Info;
    RECORD(WeaponSpawnCommand, ID, Info)
};
