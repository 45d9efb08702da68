#include "sim/units/towers/tower_weapons.h"

#include <string>

#include "sim/building/building_dao.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/map/map_algorithms.h"
#include "sim/units/soldiers/army_records.h"
#include "sim/units/soldiers/soldier_controller.h"

TowerWeapons::TowerWeapons(Scope& match)
    : _tables(match.Need<MatchTables>()),
      _army(match.Need<SoldierController>()),
      _search(match.Need<BuildingSearchClosestEnemySystem>()),
      _buffSets(match.Need<BuffSets>()),
      _motion(match.Need<WeaponMotionSystem>()) {}

const BuildingWeaponConfig* TowerWeapons::GetBuildingWeaponConfig(const BuildingDao& building) const {
    if (building.config->building_type != BuildingTypeType::ATTACK) return nullptr;
    const DefenceTowerDao* kind = _army.GetDefenceTowerDaoByKey(building.config->key, building.player_id);
    const std::string key = KeyAtLevel(building.config->key, kind ? kind->level : 0);
    return _tables.Of(building.player_id).Get<BuildingWeaponConfig>().Find(key);
}

WeaponSourceComponent TowerWeapons::ConstructWeaponSource(const BuildingDao& tower) const {
    const int id = MapAlgorithms::GetTileIdByIndex(tower.index);
    return {.PlayerId = tower.player_id,
            .Building = {id, tower.config_id},
            .CurrentHealth = tower.health,
            .MaxHealth = tower.MaxHealth(),
            .CurrentGroupUnitCount = _army.GetDefenceTowerUnitCount(tower.config->key, tower.player_id),
            .AllUnitCount = _army.GetAllFightUnitCount(tower.player_id),
            .SameTagCount = _army.GetDefenceTowerSameTagCount(tower.config->key, tower.player_id),
            .NearbyEnemyCount = _search.GetNearbyEnemyCountByBuildingId(id)};
}

AddWeaponInfo TowerWeapons::Shot(const BuildingDao& tower, Vector3d start, Vector3d target) {
    tower.buffs.ToUnsafeList(_buffIds);
    return {.StartPosition = start,
            .TargetPosition = target,
            .Buffs = &_buffSets.Of(tower.player_id, _buffIds),
            .WeaponSource = ConstructWeaponSource(tower)};
}

void TowerWeapons::AddWeaponById(int weaponId, const BuildingDao& tower, Vector3d start, Vector3d target,
                                 int generation) {
    AddWeaponInfo shot = Shot(tower, start, target);
    shot.Generation = generation;
    _motion.AddWeaponById(weaponId, shot);
}
