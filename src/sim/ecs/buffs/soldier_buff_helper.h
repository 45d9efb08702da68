#pragma once

#include <vector>

#include "sim/buffs/game_buff_base.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/soldier_components.h"

// Whether buffs of this type can act on single soldiers.
bool IsForSoldierEntities(const GameBuffBase& buff);

FightUnit FightUnitOf(const SoldierComponentData& soldier);

int MaxHealthOf(const SoldierComponentData& soldier, const GameBuffComponent& buffs);

void ForEachBuffOf(auto& buffs, GameBuffType type, auto&& visit) {
    if (!buffs.Buffs->HaveBuff(type)) return;
    for (size_t place = 0; place < buffs.Elements.size(); ++place) {
        const GameBuffConfig& row = *buffs.Buffs->Rows()[place];
        if (row.type == type) visit(buffs.Elements[place], row);
    }
}

// How many times per second the soldier regains health, without the bonus for nearby enemies.
Fix GetHealthRecoverSpeedRate(const GameBuffComponent& buffs, Fix now);

// Adds buffs to soldiers and removes them. Main thread only.
class SoldierBuffHelper {
public:
    explicit SoldierBuffHelper(Scope& match);

    // The active buffs that apply to a new soldier. Does not change his health.
    GameBuffComponent BuffsAtBirth(const SoldierComponentData& soldier, const std::vector<GameBuffBase>& active,
                                   Fix now);

    // Neither function checks whether the buff is for this soldier.
    void SoldierAddGameBuff(SoldierComponentData& soldier, GameBuffComponent& buffs, const GameBuffBase& buff, Fix now);
    void SoldierRemoveGameBuff(SoldierComponentData& soldier, GameBuffComponent& buffs, const GameBuffBase& buff);

    const GameBuffConfig& RowOf(const SoldierComponentData& soldier, const HoldStillBuffElement& holdStill) const;
    void AddStack(SoldierComponentData& soldier, GameBuffComponent& buffs, HoldStillBuffElement& holdStill);
    void RemoveStacks(SoldierComponentData& soldier, GameBuffComponent& buffs, HoldStillBuffElement& holdStill);

private:
    void AddElement(SoldierComponentData& soldier, GameBuffComponent& buffs, SoldierBuffElement element);
    void RemoveElement(SoldierComponentData& soldier, GameBuffComponent& buffs, size_t place);
    void FindSet(int64_t playerId, GameBuffComponent& buffs);

    const MatchTables& _tables;
    BuffSets& _sets;
    std::vector<int> _rowIds;  // Reused to avoid allocations.
};
