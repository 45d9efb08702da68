#include "sim/building/building_health_controller.h"

#include "engine/ecs/world.h"
#include "sim/building/building_events.h"
#include "sim/building/building_life.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/ecs/towers/building_check_has_nearby_enemy_system.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/math/random_helper.h"

using enum BuildingStateType;

BuildingHealthController::BuildingHealthController(Scope& match)
    : ControllerBasic(match),
      _timer(match.Need<GameTimer>()),
      _parameters(match.Need<Configurator>().GetParameters()),
      _world(match.Need<World>()),
      _buildings(match.Need<BuildingModel>()),
      _life(match.Need<BuildingLife>()),
      _cues(match.Need<Cues>()),
      _enemies(match.Need<EnemyAttackSystem>()),
      _repairCheck(match.Need<BuildingCheckHasNearbyEnemySystem>()),
      _towerSearch(match.Need<BuildingSearchClosestEnemySystem>()) {
    ListenEvent<ON_BUILDING_ATTACKED>(
        [this](const OnBuildingAttackedArg& attack) { OnBuildingHurt(attack.Index, attack.Value, attack.Enemy); });
    ListenEvent<ON_GAME_BUFF_ADDED>([this](const GameBuffBase& buff) { OnBuffAdded(buff); });
    ListenEvent<ON_GAME_BUFF_REMOVED>([this](const GameBuffBase& buff) { OnBuffRemoved(buff); });
    ListenEvent<ON_GAME_OVER>([this](const GameOverArg&) { _isGameOver = true; });

    // After these events, a building needs no more repair.
    ListenEvent<ON_BUILDING_RECOVERED>([this](const BuildingArg& building) { StopWatching(building.index); });
    ListenEvent<ON_REAL_REMOVE_BUILDING>([this](const BuildingArg& building) { StopWatching(building.index); });
    ListenEvent<ON_BUILDING_FINISH>([this](const OnBuildingFinishArg& building) {
        if (building.IsUpgrade) StopWatching(building.index);
    });
}

void BuildingHealthController::OnStart() {
    std::vector<TileIndex>& repairing = _buildings.Change().building_repairing_list;
    // The player's cards may have made the buildings stronger since the run was saved.
    if (repairing.empty()) {
        for (const auto& building : _buildings.GetBuildingList()) {
            if (!building->damaged && building->health < building->MaxHealth()) repairing.push_back(building->index);
        }
    }
    for (const TileIndex index : repairing) WatchForEnemies(*_buildings.GetBuildingDaoByIndex(index));
}

void BuildingHealthController::OnFixedUpdate(Fix, Fix deltaTime) {
    if (!_isGameOver) UpdateBuildingRepair(deltaTime);
    for (const auto& [building, attacks] : _enemies.EnemyBuildingAttackMap) {
        for (const EnemyAttackElement& attack : attacks)
            OnBuildingHurt(MapAlgorithms::GetTileIndexById(building), attack.Damage, attack.Enemy);
    }
    for (const auto& building : _buildings.GetBuildingList()) {
        if (!building->buffs.Buffs().empty()) UpdateTower(*building);
    }
}

void BuildingHealthController::OnBuildingHurt(TileIndex index, int damage, Entity enemy) {
    BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) return;
    if (building->config->building_type == BuildingTypeType::ATTACK) _events.Dispatch<ON_TOWER_STRUCK>(index);
    damage = Withstand(*building, damage, enemy);
    if (damage < 1) return;
    building->buffs.OnHurt(_timer.CurrentTime());
    _cues.Show<ON_BUILDING_HURT>({index, damage});

    std::vector<TileIndex>& repairing = _buildings.Change().building_repairing_list;
    if (std::ranges::find(repairing, index) == repairing.end()) {
        repairing.push_back(index);
        building->repair_start_time = _timer.CurrentTime();
        WatchForEnemies(*building);
    }
    if (building->building_state == NOT_BUILDING) return _life.Remove(*building);
    if (building->building_state == REBUILDING) return _life.Ruin(*building);  // The rebuilding has failed.
    if (damage < building->health || building->damaged) {
        building->SetHealth(building->health - damage);
    } else if (building->building_state == BUILDING) {
        _life.Remove(*building);
    } else {
        OnBuildingDamaged(*building);
    }
}

// Returns the damage after buffs. Some buffs also hurt the enemy.
int BuildingHealthController::Withstand(BuildingDao& building, int damage, Entity enemy) {
    const BuffContainer& buffs = building.buffs;
    if (auto* attacker = _world.TryGet<EnemyAttackComponent>(enemy)) {
        const auto backFire = [&](Fix rate, int amount) {
            if (rate != Fix::Zero) attacker->Thorns += std::max(1, Mathd::FloorToInt(rate * amount));
        };
        backFire(buffs.BackFireDamageRate(), damage);
        backFire(buffs.BackFireHpRate(), attacker->Health);
    }
    return damage - int(buffs.ReduceDamageRate() * damage) - buffs.ReduceDamageValue();
}

void BuildingHealthController::OnBuildingDamaged(BuildingDao& building) {
    _life.Ruin(building);
    if (building.IsHeadquarter()) {
        GameOverArg lost;
        _events.Dispatch<SET_GAME_OVER>(lost);
        return;
    }
    const int seed = building.index.x + 100 * int(_timer.CurrentTime()) + building.index.y;
    const Fix chance = building.buffs.RebornRate();
    if (chance > Fix::Zero && RandomHelper::RandomFix01(seed) <= chance) _life.Recover(building);
}

void BuildingHealthController::WatchForEnemies(const BuildingDao& building) {
    _repairCheck.AddBuilding(MapAlgorithms::GetTileIdByIndex(building.index), building.GetBuildingPos());
}

void BuildingHealthController::StopWatching(TileIndex index) {
    _repairCheck.RemoveBuilding(MapAlgorithms::GetTileIdByIndex(index));
}

void BuildingHealthController::UpdateBuildingRepair(Fix deltaTime) {
    _underRepair.reset();
    std::vector<TileIndex>& repairing = _buildings.Change().building_repairing_list;
    for (const TileIndex index : repairing) {
        if (_repairCheck.BuildingHasNearbyEnemy(MapAlgorithms::GetTileIdByIndex(index))) continue;
        BuildingDao& building = *_buildings.GetBuildingDaoByIndex(index);
        const int whole = building.MaxHealth();
        building.SetHealth(building.health + Mathd::CeilToInt(_parameters.BUILDING_REPAIR_SPEED * deltaTime * whole));
        if (building.health < whole) {
            _underRepair = index;
        } else {
            std::erase(repairing, TileIndex(index));
            StopWatching(index);
            _life.Recover(building);
        }
        return;
    }
}

void BuildingHealthController::UpdateTower(BuildingDao& tower) {
    const Fix now = _timer.CurrentTime();
    const BuffContainer& buffs = tower.buffs;
    if (tower.damaged) {
        const bool isDue = now >= tower.damaged_time + _parameters.BUILDING_AUTO_REBORN_TIME;
        if (isDue && !_isGameOver && buffs.AutoReborn()) _life.Recover(tower);
        return;
    }
    const int nearbyEnemies =
        _towerSearch.GetNearbyEnemyCountByBuildingId(MapAlgorithms::GetTileIdByIndex(tower.index));
    const Fix speed = buffs.HpRecoverSpeed() + buffs.GetHpRecoverSpeedRateWhenHurt(now) +
                      buffs.HpRecoverSpeedByNearbyEnemyCount() * nearbyEnemies;
    if (!tower.working || now - tower.last_buff_recover_time < 1 / speed) return;
    tower.last_buff_recover_time = now;
    tower.SetHealth(tower.health + buffs.HealthRecoverValuePerSec() +
                    int(buffs.HealthRecoverRatePerSec() * tower.MaxHealth()));
}

// A buff of maximum health also changes a working tower's present health.
void BuildingHealthController::AddOneBuff(BuildingDao& building, const GameBuffBase& buff) {
    if (!building.buffs.OnGameBuffAdded(buff, _timer.CurrentTime()) || !building.working) return;
    if (buff.Type() == GameBuffType::MAX_HP_RATE)
        building.SetHealth(building.health + int(buff.Number(1) * building.health));
    if (buff.Type() == GameBuffType::MAX_HP_VALUE) building.SetHealth(building.health + buff.Integer(1));
}

void BuildingHealthController::OnBuffAdded(const GameBuffBase& buff) {
    for (const auto& building : _buildings.GetBuildingList()) AddOneBuff(*building, buff);
}

void BuildingHealthController::OnBuffRemoved(const GameBuffBase& buff) {
    for (const auto& building : _buildings.GetBuildingList()) {
        if (building->buffs.OnGameBuffRemoved(buff)) building->SetHealth(building->health);
    }
}
