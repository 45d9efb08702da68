#pragma once

#include "sim/building/building_model.h"
#include "sim/ecs/base/building_blows.h"

class TowerWeapons;

// Gives towers the health and the additional weapons that buffs promise for hits and kills.
class TowerRewards : public ControllerBasic {
public:
    explicit TowerRewards(Scope& match);

private:
    void OnBuildingHurtEnemy(const BuildingHurtEnemyInfo& hit);
    void OnBuildingKillEnemy(const BuildingHurtEnemyInfo& kill);
    void AddWeaponsWhenHit(const GameBuffBase& buff, const BuildingHurtEnemyInfo& hit);
    void AddWeapon(const GameBuffBase& buff, const BuildingHurtEnemyInfo& hit, const Vector3d& way = {});
    BuildingDao* TowerOf(const BuildingHurtEnemyInfo& hit) const;

    const GameTimer& _timer;
    BuildingModel& _buildings;
    TowerWeapons& _weapons;
};
