#pragma once

#include <vector>

#include "sim/math/vectord.h"

struct AttackTarget {
    int ID = 0;  // The building's tile id, or the soldier's id.
    Vector2d Pos;
    Fix Radius;  // Added to the range of the attackers.
    RECORD(AttackTarget, ID, Pos, Radius)
};
using BuildingInfoElement = AttackTarget;

// Targets of one kind, sorted into two grids. The second grid is shifted by half a square.
class AttackTargets {
public:
    static constexpr int QuadrantSize = 10;

    explicit AttackTargets(int mapWidth);

    void Add(const AttackTarget& target);
    void Remove(const AttackTarget& target);
    void Clear();

    // Returns the closest target within `range`, or null. Can miss targets outside the point's own square of 10 x 10
    // tiles.
    const AttackTarget* Closest(Vector2d point, Fix range) const;

    // Fills `found` with the targets in the point's square of 10 x 10 tiles and in the eight around it.
    void Around(Vector2d point, std::vector<AttackTarget>& found) const;

private:
    TileIndex QuadrantOf(Vector2d point) const;
    size_t PlaceOf(TileIndex quadrant) const { return size_t(quadrant.x * _side + quadrant.y); }
    size_t PlainPlaceOf(Vector2d point) const { return PlaceOf(QuadrantOf(point)); }
    size_t OffsetPlaceOf(Vector2d point) const { return PlainPlaceOf(point + Vector2d::One * (QuadrantSize / 2)); }

    int _side;  // The width in squares. Targets far off the map are in the squares at the rim.
    std::vector<std::vector<AttackTarget>> _plain, _offset;
};
