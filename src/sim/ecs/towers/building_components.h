#pragma once

#include "sim/ecs/base/unit_components.h"

// What a building carries that wants to know of the enemies around it. The id is its tile id.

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
