#include "sim/ecs/enemies/enemy_space_division_system.h"

#include <cmath>

#include "sim/commands/commands.h"
#include "sim/core/state_hash.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/map/map_grid.h"
#include "sim/math/collision_detect_helper.h"

EnemySpaceDivisionSystem::EnemySpaceDivisionSystem(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _events(match.Need<EventBus>()),
      _frames(match.Need<FrameSyncService>()),
      _commands(match.Need<Commands>()),
      _workers(match.Need<JobWorkers>()),
      _land(match.Need<MapGrid>()),
      _grid(match.Need<EnemyGrid>()),
      _enemies(match.Need<World>()),
      _waves(match.Need<World>()) {}

void EnemySpaceDivisionSystem::OnFixedUpdate(Fix, Fix) {
    FillGrid();
    const int activeWaveId = _events.Ask<GRAB_CURRENT_ACTIVE_ENEMY_WAVE>().Value;
    int count = 0;
    _waves.ForEach([&](const EnemyWaveComponent& wave) { count += wave.WaveId == activeWaveId; });
    _endedWaveId = count == 0 ? activeWaveId : -1;
}

void EnemySpaceDivisionSystem::FillGrid() {
    _invincibleEnemyCounter.Reset();
    _grid.Begin(_enemies.Count());
    _enemies.ForEachParallel([this](int number, Entity entity, const EnemyAttackComponent& enemy,
                                    const EnemyHitFlyComponent& flight, const FixedPosition& place, Agent& agent) {
        if (flight.IsFlying || enemy.Health < 1) return;
        agent.Position = OnGround(place.Position);
        if (place.Lock) agent.PrefVelocity = agent.Velocity = Vector2d::Zero;
        if (enemy.Invincible) _invincibleEnemyCounter.Increment(0);
        _grid.Put(number, {agent.Position, entity, _land.IsTileUnlocked(TileAt(agent.Position)), enemy.Invincible},
                  {agent.Velocity, agent.Radius, place.Lock ? Fix::Zero : agent.Weight});
    });
    _grid.Sort(_workers);
}

void EnemySpaceDivisionSystem::AfterAllUpdate() {
    _enemyCount = _enemies.Count();
    _invincibleEnemyCount = _invincibleEnemyCounter.GetCount(0);
    if (EnemyWaveArg ended = {_endedWaveId}; ended.Value != -1) _events.Dispatch<ON_ENEMY_WAVE_END>(ended);
    if (IsTurnToTellOpponent()) InputSyncEnemyPositionMap();
}

// The players take turns: every tenth frame, one of them tells his opponent where the enemies on his map are.
bool EnemySpaceDivisionSystem::IsTurnToTellOpponent() const {
    if (!_setup.IsBattleMode() || _frames.IsCatchingFrame()) return false;
    const int frame = _frames.CurrentFrameIndex();
    return frame > 0 && frame % 10 == 0 &&
           frame / 10 % int(_setup.players.size()) == _setup.GetPlayerTeamId(_setup.localPlayerId);
}

// Sends the square root of each count, so that it fits into a byte.
void EnemySpaceDivisionSystem::InputSyncEnemyPositionMap() {
    const int64_t opponent = _events.Ask<GRAB_OPPONENT>().playerId;
    if (opponent == -1) return;
    SyncEnemyPos map;
    for (const int count : CountByCoarseCell()) map.data.push_back(char(std::min(std::lrint(std::sqrt(count)), 255L)));
    _commands.Tell(std::move(map), opponent);
}

// Counts the enemies in a grid of 10 x 10 cells over the map, row by row.
std::array<int, 100> EnemySpaceDivisionSystem::CountByCoarseCell() {
    using CollisionDetectHelper::CellAlong;
    const int cellWidth = std::max(1, _land.Width() / 10);
    std::array<int, 100> counts = {};
    _enemies.ForEach([&](Entity, const EnemyAttackComponent&, const EnemyHitFlyComponent&, const FixedPosition& place,
                         const Agent&) {
        // Enemies left or right of the grid are counted in a neighbouring row.
        const int cell = CellAlong(place.Position.x, cellWidth) + CellAlong(place.Position.z, cellWidth) * 10;
        if (size_t(cell) < counts.size()) ++counts[size_t(cell)];
    });
    return counts;
}

void EnemySpaceDivisionSystem::AddToHash(StateHash& hash) const {
    hash.Shared("enemyCount", _enemyCount);
    hash.Shared("invincibleEnemyCount", _invincibleEnemyCount);
    hash.Shared("endedWaveId", _endedWaveId);
}
