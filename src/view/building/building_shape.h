#pragma once

#include <string>

#include "engine/math/quaternion.h"
#include "view/building/wall_joints.h"

class SoldierController;

// Which model shows a building, and how it stands on its tiles.
struct BuildingShape {
    const BuildingConfig* config = nullptr;
    WallPiece wall;
    bool isFinal = false;  // Whether it is a tower at its last level, which has a model of its own.

    bool operator==(const BuildingShape&) const = default;

    std::string ModelName() const;
    int Width() const;  // In tiles. At most 6, because there are no rails and ruins for wider buildings.
    float Scale() const;
    Quaternion Rotation() const { return Quaternion::FromEuler({0, 90 * float(wall.quarterTurns), 0}); }
};

// Tells the current shape of a building. A wall's shape depends on its neighbours.
class BuildingShapes {
public:
    explicit BuildingShapes(Scope& scene);

    BuildingShape Of(const BuildingDao& building) const;

private:
    const BuildingModel& _town;
    const MapGrid& _grid;
    const SoldierController& _soldiers;
};
