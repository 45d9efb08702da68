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
    IgnoreUniqueTarget = 128,  // It also hits whom its weapon has hit before.
};
}

// A circle of damage in one tick.
struct WeaponAttackElement {
    Entity WeaponEntity;  // The default for a blow or a trample.
    Vector3d From, Position;
    Fix Radius;
    int Atk = 0;
    int FullAtk = 0, BurnAtk = 0, PoisonAtk = 0;  // Against the unhurt, the burning, the poisoned.
    Fix AtkPercent;                               // Of the victim's full health, besides.
    int Generation = 0;
    Fix HitFlyDistance, HitFlyHeight;
    Entity FromEntity;
    BuildingSource FromBuilding;
    Fix ExplosionRate;
    int Flags = WeaponAttackFlag::None;
    RECORD(WeaponAttackElement, From, Position, Radius, Atk, FullAtk, BurnAtk, PoisonAtk, AtkPercent, Generation,
           HitFlyDistance, HitFlyHeight, FromBuilding, ExplosionRate, Flags)
};

// The circles of damage of one tick against one side, by where they lie. Each is kept once.
class HitAreas {
public:
    static constexpr int QuadrantSize = 5;

    explicit HitAreas(int mapWidth);

    // Also from a parallel step.
    void Add(const WeaponAttackElement& area) { _areas.Append(area); }

    // After the last Add and before the first Near. Does nothing when nothing was added since.
    void Index();

    // The numbers of those whose middles lie in the quadrant of `point` or in one of the eight around it, as filed.
    std::span<const int> Near(Vector2d point) const;
    const ParallelList<WeaponAttackElement>& All() const { return _areas; }

    void Clear();

private:
    static constexpr int Margin = 13;  // Quadrants off the map in which enemies can still be hit.

    static TileIndex QuadrantOf(Vector2d point);
    bool IsKept(TileIndex quadrant) const { return uint32_t(quadrant.x) < _side && uint32_t(quadrant.y) < _side; }
    size_t PlaceOf(TileIndex quadrant) const { return size_t(quadrant.y) * _side + size_t(quadrant.x); }
    void ForEachQuadrantAround(const WeaponAttackElement& area, auto visit) const;

    uint32_t _side;  // In quadrants.
    ParallelList<WeaponAttackElement> _areas;
    int _indexedCount = 0;
    std::vector<int> _numbers;  // Of the areas, quadrant after quadrant.
    std::vector<int> _starts;   // Where each quadrant's numbers begin, and the last one's end.
};

// What the passes of weapons, soldiers and enemies hand each other within a tick. WeaponMotionSystem empties it.
struct WeaponHits {
    explicit WeaponHits(int mapWidth) : WeaponsAttackEnemyMap(mapWidth), WeaponsAttackSoldierMap(mapWidth) {}

    HitAreas WeaponsAttackEnemyMap;
    HitAreas WeaponsAttackSoldierMap;  // Hits buildings too.
    ParallelList<WeaponSpawnCommand> WeaponCommands;
};
