/*
 * Writes the living small enemies into the save when the save event asks for them, and spawns them
 * from the saved list at the start of a match. The event handler fills only enemy_dao_list and
 * leaves the other lists of the record alone. Positions are stored in tenths of a tile, so a
 * restored enemy can be slightly off its old place.
 */
#include "sim/units/entities_save_system.h"

#include <cmath>
#include <numbers>

#include "engine/base/log.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/units/entities_model.h"

namespace {

// Rounds halves to the even number.
int TenthsOfTile(Fix place) { return int(std::lrint(float(place) * 10)); }

// In tenths of a degree, from +z towards +x. Only for display.
int HeadingOfEnemy(const FixedPosition& place, const Agent& agent) {
    // Velocity gives the heading only for an enemy that moves freely. One that is locked or stands
    // still has its own look direction.
    const Vector2d way = place.Lock || agent.Velocity == Vector2d::Zero ? place.LookAtDir : agent.Velocity;
    // With x as the first argument, the angle starts at +z: (1, 0) gives 900, and (-1, 0) gives
    // -900, which becomes 2700 below.
    const double tenths = std::atan2(double(way.x), double(way.y)) * 1800 / std::numbers::pi;
    // The remainder is needed after rounding: -0.3 becomes 3599.7, rounds to 3600 and has to end
    // as 0.
    return int(std::lrint(tenths < 0 ? tenths + 3600 : tenths)) % 3600;
}

}  // namespace

EntitiesSaveSystem::EntitiesSaveSystem(Scope& match)
    : ControllerBasic(match),
      _saved(match.Need<EntitiesModel>()),
      _spawner(match.Need<EnemySpawnerSystem>()),
      _enemies(match.Need<World>()) {
    ListenEvent<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>(
        [this](EntitiesSavingDao& save) { save.enemy_dao_list = GetEnemyDaoList(); });
}

std::vector<EnemyDao> EntitiesSaveSystem::GetEnemyDaoList() {
    std::vector<EnemyDao> list;
    list.reserve(size_t(_enemies.Count()));
    _enemies.ForEach([&](const EnemyAttackComponent& enemy, const FixedPosition& place,
                         const EnemyBuffComponentData& buff, const EnemyWaveComponent& wave, const Agent& agent) {
        // Enemies without health can still be in the world, and saving them would bring them back.
        if (enemy.Health < 1) return;
        list.push_back({.pos = {TenthsOfTile(place.Position.x), TenthsOfTile(place.Position.z)},
                        .euler_y = HeadingOfEnemy(place, agent),
                        .health = enemy.Health,
                        .configId = enemy.EnemyConfigId,
                        .wave = wave.WaveId,
                        .map_index = agent.MapIndex,
                        .attack_rate = buff.AttackRate,
                        .exp_rate = buff.ExpRate,
                        .health_rate = buff.HealthRate,
                        .moving_speed_rate = buff.MovingSpeedRate,
                        .hit_fly_rate = buff.HitFlyRate,
                        .invincible = enemy.Invincible});
    });
    return list;
}

void EntitiesSaveSystem::OnStart() {
    int lost = 0;
    // An empty entity means that the spawn failed. It adds 1 to the count, and the loop goes on
    // with the rest.
    for (const EnemyDao& enemy : _saved.Data().enemy_dao_list) lost += _spawner.SpawnEnemyByEnemyDao(enemy) == Entity();
    if (lost > 0) LogWarning("{} saved enemies are left out: their rows are gone", lost);
}
