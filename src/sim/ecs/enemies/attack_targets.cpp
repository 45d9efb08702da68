/*
 * Finds nearby targets without looking through the whole map. Add stores a target in one square of
 * each grid; Closest reads only the two squares that hold the point, while Around reads up to nine
 * squares of the plain grid. Add, Remove and Clear change both grids together, so that they hold
 * the same targets.
 */
#include "sim/ecs/enemies/attack_targets.h"

#include <algorithm>

#include "sim/math/collision_detect_helper.h"

AttackTargets::AttackTargets(int mapWidth)
    : _side(mapWidth / QuadrantSize + 4), _plain(size_t(_side * _side)), _offset(_plain) {}

TileIndex AttackTargets::QuadrantOf(Vector2d point) const {
    const auto along = [this](Fix place) {
        // For a map width of 100, _side is 14: cell -1 goes to index 0, cell 12 to index 13, and
        // cells beyond these are clamped.
        return std::clamp(CollisionDetectHelper::CellAlong(place, QuadrantSize) + 1, 0, _side - 1);
    };
    return {along(point.x), along(point.y)};
}

void AttackTargets::Add(const AttackTarget& target) {
    _plain[PlainPlaceOf(target.Pos)].push_back(target);
    _offset[OffsetPlaceOf(target.Pos)].push_back(target);
}

void AttackTargets::Remove(const AttackTarget& target) {
    // Only the ID is compared, but Pos selects the squares, so it must be the position that the
    // target was added with.
    const auto isIt = [&](const AttackTarget& other) { return other.ID == target.ID; };
    std::erase_if(_plain[PlainPlaceOf(target.Pos)], isIt);
    std::erase_if(_offset[OffsetPlaceOf(target.Pos)], isIt);
}

void AttackTargets::Clear() {
    for (auto& quadrant : _plain) quadrant.clear();
    for (auto& quadrant : _offset) quadrant.clear();
}

const AttackTarget* AttackTargets::Closest(Vector2d point, Fix range) const {
    const AttackTarget* closest = nullptr;
    Fix least = Fix::MaxValue;
    for (const auto* quadrant : {&_plain[PlainPlaceOf(point)], &_offset[OffsetPlaceOf(point)]}) {
        for (const AttackTarget& target : *quadrant) {
            const Fix squared = Vector2d::DistanceSqr(target.Pos, point), reach = range + target.Radius;
            // Of equally close targets, the first one found stays.
            if (squared > reach * reach || squared >= least) continue;
            closest = &target;
            least = squared;
        }
    }
    return closest;
}

void AttackTargets::Around(Vector2d point, std::vector<AttackTarget>& found) const {
    found.clear();
    const TileIndex middle = QuadrantOf(point);
    for (int x = std::max(middle.x - 1, 0); x <= std::min(middle.x + 1, _side - 1); ++x) {
        for (int y = std::max(middle.y - 1, 0); y <= std::min(middle.y + 1, _side - 1); ++y) {
            const std::vector<AttackTarget>& quadrant = _plain[PlaceOf({x, y})];
            found.insert(found.end(), quadrant.begin(), quadrant.end());
        }
    }
}
