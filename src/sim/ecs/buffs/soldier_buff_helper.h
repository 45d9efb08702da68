#pragma once

#include <vector>

#include "sim/buffs/game_buff_base.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/soldier_components.h"

// Whether a buff acts through a soldier's entity. The other kinds for units act on its group or on towers.
bool IsForSoldierEntities(const GameBuffBase& buff);

// The soldier as the target of a buff sees it.
FightUnit FightUnitOf(const SoldierComponentData& soldier);

int MaxHealthOf(const SoldierComponentData& soldier, const GameBuffComponent& buffs);

// Calls `visit(element, row)` for each of a soldier's buffs of one kind.
void ForEachBuffOf(auto& buffs, GameBuffType type, auto&& visit) {
    if (!buffs.Buffs->HaveBuff(type)) return;
    for (size_t place = 0; place < buffs.Elements.size(); ++place) {
        const GameBuffConfig& row = *buffs.Buffs->Rows()[place];
        if (row.type == type) visit(buffs.Elements[place], row);
    }
}

// How often in a second it recovers, apart from what nearby enemies add.
Fix GetHealthRecoverSpeedRate(const GameBuffComponent& buffs, Fix now);

// Gives soldiers their buffs and takes them away, on the main thread. Element i of a soldier is always row i of its
// set.
class SoldierBuffHelper {
public:
    explicit SoldierBuffHelper(Scope& match);

    // Those of the active ones that help a new soldier. They leave its health as it is.
    GameBuffComponent BuffsAtBirth(const SoldierComponentData& soldier, const std::vector<GameBuffBase>& active,
                                   Fix now);

    // Whomever the buff is meant for. Nothing happens when the soldier has it already, or does not have it.
    void SoldierAddGameBuff(SoldierComponentData& soldier, GameBuffComponent& buffs, const GameBuffBase& buff, Fix now);
    void SoldierRemoveGameBuff(SoldierComponentData& soldier, GameBuffComponent& buffs, const GameBuffBase& buff);

    // What a soldier gains by holding still.
    const GameBuffConfig& RowOf(const SoldierComponentData& soldier, const HoldStillBuffElement& holdStill) const;
    void AddStack(SoldierComponentData& soldier, GameBuffComponent& buffs, HoldStillBuffElement& holdStill);
    void RemoveStacks(SoldierComponentData& soldier, GameBuffComponent& buffs, HoldStillBuffElement& holdStill);

private:
    void AddElement(SoldierComponentData& soldier, GameBuffComponent& buffs, SoldierBuffElement element);
    void RemoveElement(SoldierComponentData& soldier, GameBuffComponent& buffs, size_t place);
    void FindSet(int64_t playerId, GameBuffComponent& buffs);

    const MatchTables& _tables;
    BuffSets& _sets;
    std::vector<int> _rowIds;  // Keeps its room.
};
