#pragma once

#include "sim/building/building_model.h"
#include "sim/ecs/base/building_blows.h"

class BuildingCheckHasNearbyEnemySystem;
class BuildingLife;
class BuildingSearchClosestEnemySystem;
class EnemyAttackSystem;
class World;

// What enemies do to the buildings, and how these recover. A building that was hit is repaired for nothing once no
// enemy is near, one at a time; a ruin works again when it is whole. The match is lost with the headquarters.
class BuildingHealthController : public ControllerBasic {
public:
    explicit BuildingHealthController(Scope& match);

    // Hands a buff to one building, if it is meant for it. Buffs that begin or end reach all by themselves.
    void AddOneBuff(BuildingDao& building, const GameBuffBase& buff);

    // The one that was repaired in the last tick, for nothing, and is not whole yet.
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
