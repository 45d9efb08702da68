#pragma once

#include <vector>

#include "sim/math/vectord.h"

// A building or a soldier, as enemies see it.
struct AttackTarget {
    int ID = 0;  // The building's tile id, or the soldier's id.
    Vector2d Pos;
    Fix Radius;  // Adds to the reach of its attackers.
    RECORD(AttackTarget, ID, Pos, Radius)
};
using BuildingInfoElement = AttackTarget;

// Targets of one kind on two grids of squares, the second shifted by half a square, so that a search looks into two
// squares only. It misses what lies across a border of both.
class AttackTargets {
public:
    static constexpr int QuadrantSize = 10;

    explicit AttackTargets(int mapWidth);

    void Add(const AttackTarget& target);
    void Remove(const AttackTarget& target);
    void Clear();

    // Null when no target is within `range`. Of equally close ones it is the first added in the plain square.
    const AttackTarget* Closest(Vector2d point, Fix range) const;

    // Fills `found` with those of the point's plain square and of the eight around it, column after column.
    void Around(Vector2d point, std::vector<AttackTarget>& found) const;

private:
    TileIndex QuadrantOf(Vector2d point) const;
    size_t PlaceOf(TileIndex quadrant) const { return size_t(quadrant.x * _side + quadrant.y); }
    size_t PlainPlaceOf(Vector2d point) const { return PlaceOf(QuadrantOf(point)); }
    size_t OffsetPlaceOf(Vector2d point) const { return PlainPlaceOf(point + Vector2d::One * (QuadrantSize / 2)); }

    int _side;  // In squares, with a rim that takes all that lies off the map.
    std::vector<std::vector<AttackTarget>> _plain, _offset;
};
