#pragma once

#include <list>
#include <optional>

#include "sim/core/controller_basic.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/units/enemies/enemy_generator.h"

class BuildingModel;
class Cues;
class EnemyGrid;
class GameBuffController;
class MapModel;
class WaveAlerts;

struct ON_ENEMY_WAVE_START : EventWith<EnemyWaveArg> {};  // Raised for the simulation, and then for the screen.

// Starts each wave at its time, runs its generators, and ends the match when it is won.
class EnemyController : public ControllerBasic {
public:
    explicit EnemyController(Scope& match);

    // Adds a generator outside the schedule. The generator is not saved.
    void AddGenerator(EnemyGeneratorTask task);

    int SpawnerCount() const;
    bool EnemyEconomySystem() const;

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void OnTickEnd() override { CheckGameOver(); }
    void AddToHash(StateHash& hash) const override;

private:
    struct GeneratingWave {
        const EnemyGenerateConfig* config;
        std::list<EnemyGenerator> generators;
    };

    void CheckWaveEnemyGenerateFinish();
    void CheckGenerateEnemy(Fix now);
    void GenerateEnemyByConfig(const EnemyGenerateConfig& wave);
    void AddGeneratorTo(GeneratingWave& wave, const EnemyGeneratorDao& state);
    void RunGenerators(Fix now);
    void CheckGenerateInvincibleEnemy(Fix now);
    void OnEnemyWaveEnd(int waveId);
    void CheckLull();
    void CheckBackup(Fix now);
    bool IsHallBesieged() const;
    size_t HarmlessCount(Fix waited) const;
    size_t CountEnemiesNearTown(int tiles) const;  // The highest count around any one building.
    size_t CountEnemiesAround(TileIndex middle, int tiles) const;
    void CheckGameOver();

    void SaveGenerators(EntitiesSavingDao& save) const;
    void RecoverGenerators();

    Scope& _match;
    const LessonRules& _lesson;
    const GameTimer& _timer;
    const MapGrid& _land;
    const MapModel& _map;
    const EnemySpaceDivisionSystem& _counts;
    const EnemyGrid& _enemies;
    const BuildingModel& _buildings;
    GameBuffController& _buffs;
    EnemyModel& _model;
    MonoEnemies& _monoEnemies;
    WaveAlerts& _alerts;
    Cues& _cues;

    std::list<GeneratingWave> _generatingWaves;
    std::list<EnemyGenerator> _otherGenerators;
    std::optional<Fix> _backupDueSince;  // The match time since which a backup of the save is due, or null.
};
