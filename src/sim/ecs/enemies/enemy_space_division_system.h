#pragma once

#include <array>

#include "engine/ecs/query.h"
#include "engine/event/event_bus.h"
#include "engine/job/parallel_counters.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class Commands;
class EnemyGrid;
class FrameSyncService;
struct MapGrid;
struct MatchSetup;

struct EnemyWaveArg {
    int Value = -1;  // The wave's id. -1: no wave.
};
struct GRAB_CURRENT_ACTIVE_ENEMY_WAVE : EventWith<EnemyWaveArg> {};  // Asks for the oldest wave that has not ended.

// No small enemy of the wave is left, but the wave's next troop may still come.
struct ON_ENEMY_WAVE_END : EventWith<EnemyWaveArg> {};

// Asks for the local player's current opponent in a versus match.
struct OpponentArg {
    int64_t playerId = -1;  // -1: no opponent.
};
struct GRAB_OPPONENT : EventWith<OpponentArg> {};

// Sorts the enemies into the EnemyGrid and counts them.
class EnemySpaceDivisionSystem : public FixedUpdateSystemBase {
public:
    explicit EnemySpaceDivisionSystem(Scope& match);

    // Updated once per tick, in AfterAllUpdate.
    int EnemyCount() const { return _enemyCount; }  // Includes corpses.
    int InvincibleEnemyCount() const { return _invincibleEnemyCount; }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override;

private:
    void FillGrid();
    bool IsTurnToTellOpponent() const;
    void InputSyncEnemyPositionMap();
    std::array<int, 100> CountByCoarseCell();

    const MatchSetup& _setup;
    const EventBus& _events;
    const FrameSyncService& _frames;
    Commands& _commands;
    JobWorkers& _workers;
    const MapGrid& _land;
    EnemyGrid& _grid;
    Query<const Entity, const EnemyAttackComponent, const EnemyHitFlyComponent, const FixedPosition, Agent> _enemies;
    Query<const EnemyWaveComponent> _waves;

    ParallelCounters<1> _invincibleEnemyCounter;
    int _enemyCount = 0, _invincibleEnemyCount = 0;
    int _endedWaveId = -1;  // The id of the active wave if none of its small enemies is left. Otherwise -1.
};
