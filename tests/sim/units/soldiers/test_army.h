#pragma once

#include <utility>
#include <vector>

#include "sim/data/rows/progress_rows.h"
#include "sim/ecs/soldiers/drill_ground.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"

// The drill's tables with everything that an army needs.
struct ArmyTables : DrillTables {
    ArmyTables(DrillBuffs buffs = {}) : DrillTables(buffs) {
        Set<DefenceTowerConfig>(
            {{.building_key = "tower", .count_list = {2, 3}, .charge_duration = 2, .tag_1 = "watch"}});
        Set<BuildingWeaponConfig>(
            {{.key = "tower_lv1", .weapon_key = "stone"}, {.key = "tower_lv2", .weapon_key = "stone"}});
        Set<LeaderNameConfig>({{.id = 0}, {.id = 1}});
        Set<Parameters>({{.LEVEL_UP_FINAL_RESOURCE_KEY = "ink",
                          .MAX_FIGHT_UNIT_COUNT = 2,
                          .ONLINE_MAX_FIGHT_UNIT_COUNT = 2,
                          .SOLDIER_REBORN_TIME = 3}});
    }
};

struct TestArmy : TestBattle {
    explicit TestArmy(ArmyTables tables = {}, MatchSetup setup = BattleField(), RunSave save = {})
        : TestBattle(std::move(tables), std::move(setup), std::move(save)) {}

    // Adds a soldier group, and waits until its soldiers have their orders.
    SoldierGroupDao& Train(int configId) {
        Order(AddSoldierGroup{.configId = configId, .leaderNameId = model.GenerateGroupNameId()});
        Run(1);
        return model.GetSoldierGroupList().back();
    }

    // Kills the soldier's entity. The record `soldier` changes two ticks later.
    void Kill(const SoldierDao& soldier) { entities.SetSoldierDeadById(soldier.soldier_id); }

    int Living() const { return int(model.GetPlayerSoldierList().size()); }
    int MaxHealthOf(const SoldierDao& soldier) const { return entities.GetSoldierMaxHealthById(soldier.soldier_id); }
    void EndWave() { buffs.OnEnemyWaveEnd(); }

    std::vector<int> BuffRows() const {
        std::vector<int> rows;
        for (const GameBuffBase& buff : buffs.GetBuffList()) rows.push_back(buff.BuffId);
        return rows;
    }

    SoldierModel& model = Need<SoldierModel>();
    SoldierGroups& groups = Need<SoldierGroups>();
    SoldierController& controller = Need<SoldierController>();
    SoldierBehaviourSystem& entities = Need<SoldierBehaviourSystem>();
    GameBuffController& buffs = Need<GameBuffController>();
};
