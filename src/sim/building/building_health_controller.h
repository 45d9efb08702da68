#pragma once

#include "sim/building/building_model.h"
#include "sim/ecs/base/building_blows.h"

class BuildingCheckHasNearbyEnemySystem;
class BuildingLife;
class BuildingSearchClosestEnemySystem;
class EnemyAttackSystem;
class World;

// Damages buildings, and repairs them without workers while no enemy is near.
class BuildingHealthController : public ControllerBasic {
public:
    explicit BuildingHealthController(Scope& match);

    // Adds a buff to one building if the buff applies to it.
    void AddOneBuff(BuildingDao& building, const GameBuffBase& buff);

    // The building that was repaired without workers in the last tick, if its health is not full yet.
    std::optional<TileIndex> GetBuildingUnderRepair() const { return _underRepair; }

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;

private:
    void OnBuildingHurt(TileIndex index, int damage, Entity enemy);
    int Withstand(BuildingDao& building, int damage, Entity enemy);
    void OnBuildingDamaged(BuildingDao& building);

    void WatchForEnemies(const BuildingDao& building);
    void StopWatching(TileIndex index);
    void UpdateBuildingRepair(Fix deltaTime);
    void UpdateTower(BuildingDao& tower);
    void OnBuffAdded(const GameBuffBase& buff);
    void OnBuffRemoved(const GameBuffBase& buff);

    const GameTimer& _timer;
    const Parameters& _parameters;
    World& _world;
    BuildingModel& _buildings;
    BuildingLife& _life;
    Cues& _cues;
    const EnemyAttackSystem& _enemies;
    BuildingCheckHasNearbyEnemySystem& _repairCheck;
    const BuildingSearchClosestEnemySystem& _towerSearch;
    bool _isGameOver = false;
    std::optional<TileIndex> _underRepair;
};
