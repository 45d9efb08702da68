#include "sim/ecs/enemies/enemy_spawner_system.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/ecs/world.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/map/map_grid.h"

// Uses the local player's table, because the enemies are the same in the tables of all players.
EnemySpawnerSystem::EnemySpawnerSystem(Scope& match)
    : _world(match.Need<World>()),
      _land(match.Need<MapGrid>()),
      _rows(match.Need<MatchTables>().Of(LocalPlayer).Get<EnemyConfig>()) {}

Entity EnemySpawnerSystem::SpawnEnemyById(const EnemySpawnTask& task) {
    const EnemyConfig* row = _rows.At(task.EnemyId);
    if (!row) return {};
    return _world.Create(
        FixedPosition{.Position = task.Position}, UnitAnimation(),
        EnemyAttackComponent{.EnemyConfigId = task.EnemyId,
                             .Config = row,
                             .Health = task.Buff.GetMaxHp(row->health),
                             .Invincible = task.Invincible},
        Agent{.Radius = row->radius, .Weight = row->weight, .MaxSpeed = row->moving_speed, .MapIndex = task.MapIndex},
        task.Buff, EnemyExpComponent{row->exp}, EnemyIdleComponent{task.Idle}, EnemyHitFlyComponent(), EnemyBurnState(),
        EnemyPoisonState(), EnemyStuckCountComponent(), EnemyWaveComponent{task.WaveId},
        EnemyHideComponentData{!task.Direct}, EnemyAttackBuildingHitData(), EnemyAttackSoldierHitData());
}

Entity EnemySpawnerSystem::SpawnEnemyByEnemyDao(const EnemyDao& saved) {
    // An enemy exactly on the line between two tiles can get stuck at the corner of a blocked one.
    constexpr double OffTheLine = 0.01;
    // Keeps the enemy near the map. A damaged save could place it so far away that it never arrives.
    const auto inTiles = [last = _land.Width() + EnemyGrid::Margin](int tenths) {
        return Fix(std::clamp<double>(tenths / 10.0 + OffTheLine, -EnemyGrid::Margin, last));
    };
    const Vector2d place = {inTiles(saved.pos.x), inTiles(saved.pos.y)};
    const Entity enemy = SpawnEnemyById(
        {.EnemyId = saved.configId,
         .WaveId = saved.wave,
         .Position = Standing(place),
         .Buff = {saved.attack_rate, saved.exp_rate, saved.health_rate, saved.moving_speed_rate, saved.hit_fly_rate},
         .MapIndex = saved.map_index,
         .Direct = _land.IsTileUnlocked(TileAt(place)),
         .Invincible = saved.invincible});
    if (!_world.Exists(enemy)) return enemy;

    const Fix heading = Mathd::Deg2Rad * (saved.euler_y % 3600) / 10;
    _world.Get<FixedPosition>(enemy).LookAtDir = {Mathd::Sin(heading), Mathd::Cos(heading)};
    _world.Get<EnemyAttackComponent>(enemy).Health = saved.health;
    return enemy;
}

Entity EnemySpawnerSystem::GenerateLogicOnlyEnemyEntity(const LogicOnlyEnemy& enemy) {
    const EnemyConfig* row = _rows.At(enemy.ConfigId);
    if (!row) return {};
    return _world.Create(
        FixedPosition{.Position = enemy.Position}, UnitAnimation(),
        EnemyAttackComponent{.EnemyConfigId = enemy.ConfigId,
                             .Config = row,
                             .Health = row->health,
                             .Ignore = true,
                             .Invincible = enemy.Invincible},
        Agent{
            .Radius = enemy.Radius, .Weight = enemy.Weight, .MaxSpeed = row->moving_speed, .MapIndex = enemy.MapIndex},
        EnemyBuffComponentData(), EnemyExpComponent(), EnemyIdleComponent(),
        EnemyHitFlyComponent{.Ignore = !enemy.HitFly}, EnemyBurnState(), EnemyPoisonState(), EnemyStuckCountComponent(),
        MonoEnemyComponent{enemy.IsBoss});
}
