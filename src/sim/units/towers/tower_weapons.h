#pragma once

#include <vector>

#include "sim/ecs/base/weapon_components.h"

class BuffSets;
class BuildingSearchClosestEnemySystem;
class MatchTables;
class Scope;
class SoldierController;
class WeaponMotionSystem;
struct BuildingDao;
struct BuildingWeaponConfig;

// Creates the shots of towers, with the tower's buffs and its current state.
class TowerWeapons {
public:
    explicit TowerWeapons(Scope& match);

    // The weapon row for the tower's current level. Null for other buildings, or if the row is missing.
    const BuildingWeaponConfig* GetBuildingWeaponConfig(const BuildingDao& building) const;

    WeaponSourceComponent ConstructWeaponSource(const BuildingDao& tower) const;
    AddWeaponInfo Shot(const BuildingDao& tower, Vector3d start, Vector3d target);

    void AddWeaponById(int weaponId, const BuildingDao& tower, Vector3d start, Vector3d target, int generation = 0);

private:
    const MatchTables& _tables;
    const SoldierController& _army;
    const BuildingSearchClosestEnemySystem& _search;
    BuffSets& _buffSets;
    WeaponMotionSystem& _motion;
    std::vector<int> _buffIds;  // Reused to avoid allocations.
};
