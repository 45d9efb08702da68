#pragma once

#include <span>
#include <vector>

#include "engine/job/parallel_list.h"
#include "sim/ecs/base/weapon_components.h"

namespace WeaponAttackFlag {
enum : int {
    None = 0,
    Crit = 1,
    Poison = 2,
    Burn = 4,
    BurnExplosionWhenKill = 8,
    PoisonExplosionWhenKill = 16,
    BurnExplosionWhenHit = 32,
    PoisonExpandWhenHit = 64,
    IgnoreUniqueTarget = 128,  // Also hits enemies that the weapon has hit before.
};
}

// A circle of damage in one tick.
struct WeaponAttackElement {
    Entity WeaponEntity;  // Entity() for attacks without a weapon.
    Vector3d From, Position;
    Fix Radius;
    int Atk = 0;
    // The attack against unhurt, burning and poisoned enemies.
    int FullAtk = 0, BurnAtk = 0, PoisonAtk = 0;
    Fix AtkPercent;  // Extra damage, as a part of the victim's full health.
    int Generation = 0;
    Fix HitFlyDistance, HitFlyHeight;
    Entity FromEntity;
    BuildingSource FromBuilding;
    Fix ExplosionRate;
    int Flags = WeaponAttackFlag::None;
    RECORD(WeaponAttackElement, From, Position, Radius, Atk, FullAtk, BurnAtk, PoisonAtk, AtkPercent, Generation,
           HitFlyDistance, HitFlyHeight, FromBuilding, ExplosionRate, Flags)
};

// All circles of damage of one tick against one side.
class HitAreas {
public:
    static constexpr int QuadrantSize = 5;

    explicit HitAreas(int mapWidth);

    // May run in parallel.
    void Add(const WeaponAttackElement& area) { _areas.Append(area); }

    // To be called after the last Add and before the first Near.
    void Index();

    // The indexes in All() of the areas whose centre is in the 3 x 3 quadrants around `point`.
    std::span<const int> Near(Vector2d point) const;
    const ParallelList<WeaponAttackElement>& All() const { return _areas; }

    void Clear();

private:
    static constexpr int Margin = 13;  // In quadrants. Units farther off the map can't be hit.

    static TileIndex QuadrantOf(Vector2d point);
    bool IsKept(TileIndex quadrant) const { return uint32_t(quadrant.x) < _side && uint32_t(quadrant.y) < _side; }
    size_t PlaceOf(TileIndex quadrant) const { return size_t(quadrant.y) * _side + size_t(quadrant.x); }
    void ForEachQuadrantAround(const WeaponAttackElement& area, auto visit) const;

    uint32_t _side;  // The map's width in quadrants, including both margins.
    ParallelList<WeaponAttackElement> _areas;
    int _indexedCount = 0;
    std::vector<int> _numbers;  // Indexes into _areas, quadrant by quadrant.
    std::vector<int> _starts;   // Where each quadrant begins in _numbers, and where the last one ends.
};

// The hits of one tick, and the weapons to launch in the next tick.
struct WeaponHits {
    explicit WeaponHits(int mapWidth) : WeaponsAttackEnemyMap(mapWidth), WeaponsAttackSoldierMap(mapWidth) {}

    HitAreas WeaponsAttackEnemyMap;
    HitAreas WeaponsAttackSoldierMap;  // Also hits buildings.
    ParallelList<WeaponSpawnCommand> WeaponCommands;
};
