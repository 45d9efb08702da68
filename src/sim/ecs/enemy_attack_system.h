#pragma once

#include "engine/ecs/entity.h"
#include "engine/job/parallel_multi_map.h"

// What an enemy carries to be fought.
struct EnemyAttackComponent {
    int Health = 0;
    int Thorns = 0;  // Damage that comes back to it for its attacks.
};

struct EnemyAttackElement {
    Entity Enemy;
    int Damage = 0;
};

// Lets the enemies attack what they have found. Not built yet: nobody comes.
class EnemyAttackSystem {
public:
    // What they did to buildings in the last tick, by the tile id of the building. The town clears it once it knows.
    ParallelMultiMap<int, EnemyAttackElement> EnemyBuildingAttackMap;
};
