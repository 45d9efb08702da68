#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/units/enemies/mono_enemy_base.h"

// Runs the large enemies and bosses, and saves them.
class MonoEnemies : public ControllerBasic {
public:
    explicit MonoEnemies(Scope& match);

    // Returns null if EnemyConfig has no row for `config.enemy_id`. Do not keep the result: any tick may delete the
    // enemy.
    MonoEnemyBase* Spawn(const MonoEnemyConfig& config, const MonoEnemyBirth& birth);

    // Spawns the large enemy with the same key as this enemy. If there is none, spawns the small enemy.
    void SpawnLargeOrSmall(const EnemySpawnTask& enemy);

    // Only finds enemies whose rows have `need_search`. Null if there is none.
    MonoEnemyBase* Search(std::string_view key, int waveId, int bossId);

    // In the order of their creation.
    const std::vector<std::unique_ptr<MonoEnemyBase>>& All() const { return _enemies; }

    void OnStart() override;
    void AddToHash(StateHash& hash) const override;

private:
    void Run(Fix now);
    void Restore(const MonoEnemyDao& saved);

    Scope& _match;
    const EnemyModel& _model;
    EnemySpawnerSystem& _spawner;
    std::vector<std::unique_ptr<MonoEnemyBase>> _enemies;
};
