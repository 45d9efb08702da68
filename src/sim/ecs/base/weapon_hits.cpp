#include "sim/ecs/base/weapon_hits.h"

#include <numeric>

#include "sim/math/collision_detect_helper.h"

HitAreas::HitAreas(int mapWidth) : _side(uint32_t(mapWidth / QuadrantSize + 1 + 2 * Margin)) {}

TileIndex HitAreas::QuadrantOf(Vector2d point) {
    using CollisionDetectHelper::CellAlong;
    return {CellAlong(point.x, QuadrantSize) + Margin, CellAlong(point.y, QuadrantSize) + Margin};
}

void HitAreas::ForEachQuadrantAround(const WeaponAttackElement& area, auto visit) const {
    const TileIndex middle = QuadrantOf(OnGround(area.Position));
    for (int y = middle.y - 1; y <= middle.y + 1; ++y) {
        for (int x = middle.x - 1; x <= middle.x + 1; ++x) {
            if (IsKept({x, y})) visit(PlaceOf({x, y}));
        }
    }
}

// A counting sort by quadrant. After partial_sum, `_starts` has the end of each quadrant. Placing an area in a quadrant
// lowers that end by 1, and finally it is the quadrant's start.
void HitAreas::Index() {
    if (_indexedCount == _areas.Count()) return;
    _indexedCount = _areas.Count();
    _starts.assign(size_t(_side) * _side + 1, 0);
    for (const WeaponAttackElement& area : _areas) ForEachQuadrantAround(area, [&](size_t place) { ++_starts[place]; });
    std::partial_sum(_starts.begin(), _starts.end(), _starts.begin());
    _numbers.resize(size_t(_starts.back()));
    for (int number = _areas.Count() - 1; number >= 0; --number)
        ForEachQuadrantAround(_areas[number], [&](size_t place) { _numbers[size_t(--_starts[place])] = number; });
}

std::span<const int> HitAreas::Near(Vector2d point) const {
    const TileIndex quadrant = QuadrantOf(point);
    if (_indexedCount == 0 || !IsKept(quadrant)) return {};
    const size_t place = PlaceOf(quadrant);
    return {_numbers.data() + _starts[place], _numbers.data() + _starts[place + 1]};
}

void HitAreas::Clear() {
    _areas.Clear();
    _indexedCount = 0;
}
