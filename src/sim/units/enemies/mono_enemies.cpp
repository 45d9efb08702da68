#include "sim/units/enemies/mono_enemies.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/mono_enemy_variants.h"

namespace {

// Converts a loaded coordinate. Keeps all digits, so that saving and loading do not move the enemy.
Fix SavedCoordinate(float value) { return Fix::FromRaw(std::llround(std::clamp(value, -1000.0f, 2000.0f) * 0x1p32)); }

}  // namespace

MonoEnemies::MonoEnemies(Scope& match)
    : ControllerBasic(match),
      _match(match),
      _model(match.Need<EnemyModel>()),
      _spawner(match.Need<EnemySpawnerSystem>()) {
    ListenEvent<ON_FIXED_UPDATE>([this](const FixedUpdateArg& update) { Run(update.currentTime); });
    ListenEvent<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>([this](EntitiesSavingDao& save) {
        for (const auto& enemy : _enemies) {
            if (enemy->Health() > 0) save.mono_enemy_dao_list.push_back(enemy->ToDao());
        }
    });
}

MonoEnemyBase* MonoEnemies::Spawn(const MonoEnemyConfig& config, const MonoEnemyBirth& birth) {
    if (!_model.GetEnemyConfigById(config.enemy_id)) {
        LogError("The large enemy {} has no row in enemy_config", config.key);
        return nullptr;
    }
    MonoEnemyBase* enemy = _enemies.emplace_back(MakeMonoEnemy(_match, config, birth)).get();
    enemy->AfterInit();
    return enemy;
}

void MonoEnemies::SpawnLargeOrSmall(const EnemySpawnTask& enemy) {
    if (const MonoEnemyConfig* large = _model.GetMonoEnemyConfigOf(enemy.EnemyId)) {
        Spawn(*large, {.Position = enemy.Position,
                       .WaveId = enemy.WaveId,
                       .MapIndex = enemy.MapIndex,
                       .Invincible = enemy.Invincible});
    } else {
        _spawner.SpawnEnemyById(enemy);
    }
}

MonoEnemyBase* MonoEnemies::Search(std::string_view key, int waveId, int bossId) {
    const auto found = std::ranges::find_if(_enemies, [&](const auto& enemy) {
        return !enemy->IsDestroyed() && enemy->Config().need_search && enemy->Config().key == key &&
               enemy->Birth().WaveId == waveId && enemy->Birth().BossId == bossId;
    });
    return found == _enemies.end() ? nullptr : found->get();
}

// OnMonoFixedUpdate never spawns a large enemy, so the list does not change in the loop.
void MonoEnemies::Run(Fix now) {
    for (const auto& enemy : _enemies) enemy->OnMonoFixedUpdate(now);
    std::erase_if(_enemies, [](const auto& enemy) { return enemy->IsDestroyed(); });
}

void MonoEnemies::OnStart() {
    for (const MonoEnemyDao& saved : _match.Need<EntitiesModel>().Data().mono_enemy_dao_list) Restore(saved);
}

void MonoEnemies::Restore(const MonoEnemyDao& saved) {
    const MonoEnemyConfig* config = _model.GetEnemyBossConfigById(saved.ConfigId);
    if (!config) config = _model.GetMonoEnemyConfigById(saved.ConfigId);
    if (!config) return LogWarning("A saved large enemy is left out: its row {} is gone", saved.ConfigId);
    const auto [x, y, z] = saved.Position;
    MonoEnemyBase* enemy = Spawn(*config, {.Position = {SavedCoordinate(x), SavedCoordinate(y), SavedCoordinate(z)},
                                           .WaveId = saved.WaveId,
                                           .BossId = saved.BossId,
                                           .MapIndex = saved.MapIndex,
                                           .Invincible = saved.Invincible});
    if (enemy) enemy->SetHealth(saved.Health);
}

void MonoEnemies::AddToHash(StateHash& hash) const {
    int number = 0;
    for (const auto& enemy : _enemies) {
        const StateHash::Section section = hash.Enter("enemies[{}]", number++);
        enemy->AddToHash(hash);
    }
}
