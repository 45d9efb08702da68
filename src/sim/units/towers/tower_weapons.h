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

// What a tower fires, and what it gives its weapons on their way: its buffs, and how things stand with it just now.
class TowerWeapons {
public:
    explicit TowerWeapons(Scope& match);

    // At the level that its owner's towers of the kind have. Null for other buildings, and where the row is missing.
    const BuildingWeaponConfig* GetBuildingWeaponConfig(const BuildingDao& building) const;

    WeaponSourceComponent ConstructWeaponSource(const BuildingDao& tower) const;
    AddWeaponInfo Shot(const BuildingDao& tower, Vector3d start, Vector3d target);

    // One that a buff brings.
    void AddWeaponById(int weaponId, const BuildingDao& tower, Vector3d start, Vector3d target, int generation = 0);

private:
    const MatchTables& _tables;
    const SoldierController& _army;
    const BuildingSearchClosestEnemySystem& _search;
    BuffSets& _buffSets;
    WeaponMotionSystem& _motion;
    std::vector<int> _buffIds;  // Keeps its room.
};
