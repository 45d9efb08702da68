#pragma once

#include "sim/ecs/base/unit_components.h"

// The components of buildings that look for enemies around them. `ID` is the tile id.

struct BuildingComponent {
    int ID = 0;
    Vector2d Pos;
    Fix Radius;
    Vector2d ClosestPoint = NoPoint;
    int NearbyEnemyCount = 0;
    RECORD(BuildingComponent, ID, Pos, Radius, ClosestPoint, NearbyEnemyCount)
};

struct BuildingHasEnemyComponent {
    int ID = 0;
    Vector2d Pos;
    bool HasEnemy = false;
    RECORD(BuildingHasEnemyComponent, ID, Pos, HasEnemy)
};
