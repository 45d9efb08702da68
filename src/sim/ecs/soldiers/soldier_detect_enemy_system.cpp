#include "sim/ecs/soldiers/soldier_detect_enemy_system.h"

#include <algorithm>
#include <array>

#include "engine/base/scope.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/enemy_search.h"
#include "sim/math/random_helper.h"

namespace {

// Sorted by distance. In a tie, the enemy that was offered first comes first.
class ClosestThreeEnemies {
public:
    void Offer(Vector2d point, Fix squaredDistance) {
        if (squaredDistance >= _slots.back().squaredDistance) return;
        size_t place = _slots.size() - 1;
        for (; place > 0 && _slots[place - 1].squaredDistance > squaredDistance; --place)
            _slots[place] = _slots[place - 1];
        _slots[place] = {squaredDistance, point};
        _count = std::min(_count + 1, int(_slots.size()));
    }

    // Returns one of the points at random, or NoPoint if there are none.
    Vector2d Draw(int seed) const { return _slots[size_t(RandomHelper::RandomInt(0, _count, seed))].point; }

private:
    struct Slot {
        Fix squaredDistance = Fix::MaxValue;
        Vector2d point = NoPoint;
    };
    std::array<Slot, 3> _slots;
    int _count = 0;
};

}  // namespace

SoldierDetectEnemySystem::SoldierDetectEnemySystem(Scope& match)
    : _enemies(match.Need<EnemyGrid>()), _soldiers(match.Need<World>()) {}

void SoldierDetectEnemySystem::OnFixedUpdate(Fix now, Fix) {
    _soldiers.ForEachParallel([&](const FixedPosition& place, SoldierComponentData& soldier) {
        ClosestThreeEnemies closest;
        ForEachEnemyWithin(_enemies, OnGround(place.Position), soldier.Config->slight_distance,
                           [&](const QuadrantData& enemy, Fix squared) {
                               if (enemy.CanBeAimedAt()) closest.Offer(enemy.Position, squared);
                           });
        soldier.ClosestPoint = closest.Draw(Mathd::FloorToInt(now) + soldier.SoldierId);
    });
}
