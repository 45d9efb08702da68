#pragma once

#include "sim/math/vectord.h"

struct EnemyDao {
    TileIndex pos;    // In tenths of a tile.
    int euler_y = 0;  // In tenths of a degree.
    int health = 0;
    int configId = 0;
    int wave = 0;
    int map_index = 0;  // The spawn group whose lane the enemy follows, or -1.
    Fix attack_rate, exp_rate, health_rate, moving_speed_rate, hit_fly_rate;
    bool invincible = false;
    RECORD(EnemyDao, pos, euler_y, health, configId, wave, map_index, attack_rate, exp_rate, health_rate,
           moving_speed_rate, hit_fly_rate, invincible)
};
