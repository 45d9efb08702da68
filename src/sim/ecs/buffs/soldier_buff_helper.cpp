/*
 * Gives buffs to single soldiers and takes them away. Hold-still buffs have a list of their own;
 * the stacks that they produce and all other buffs are in Elements. Each change of Elements is
 * followed by FindSet, which looks up the set for the new list of rows, and the health limit and
 * recovery rate are then read from that set.
 */
#include "sim/ecs/buffs/soldier_buff_helper.h"

#include <algorithm>

#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/unit_rows.h"

bool IsForSoldierEntities(const GameBuffBase& buff) {
    using enum GameBuffType;
    // Buffs of these types are refused even if IsForFightUnit accepts them, so they are neither
    // queued for living soldiers nor given at birth.
    constexpr GameBuffType Others[] = {ADD_SOLDIER_COUNT, REBORN_SPEED_UP,     ADD_EXTRA_TAG,      BUILDING_AUTO_REBORN,
                                       REBORN_RATE,       ADD_BUFF_EVERY_WAVE, LEVEL_UP_EVERY_WAVE};
    return IsForFightUnit(buff.Type()) && std::ranges::count(Others, buff.Type()) == 0;
}

FightUnit FightUnitOf(const SoldierComponentData& soldier) {
    const SoldierGroupConfig& group = *soldier.Group;
    return {soldier.PlayerId, group.soldier_key_prefix, group.tag_1, group.tag_2, soldier.ExtraTag};
}

int MaxHealthOf(const SoldierComponentData& soldier, const GameBuffComponent& buffs) {
    return buffs.Buffs->GetMaxHp(soldier.Config->health);
}

Fix GetHealthRecoverSpeedRate(const GameBuffComponent& buffs, Fix now) {
    Fix rate = 1 + buffs.Buffs->Total(GameBuffType::HP_RECOVER_SPEED);
    ForEachBuffOf(buffs, GameBuffType::HP_RECOVER_SPEED_WHEN_HURT,
                  [&](const SoldierBuffElement& element, const GameBuffConfig& row) {
                      // Example: with a total of 0.5, Number(1) = 2, Number(2) = 3 and UpdateTime
                      // = 10, the rate is 3.5 at 12 and 1.5 from 13 on.
                      if (element.UpdateTime + row.Number(2) > now) rate += row.Number(1);
                  });
    return rate;
}

SoldierBuffHelper::SoldierBuffHelper(Scope& match)
    : _tables(match.Need<MatchTables>()), _sets(match.Need<BuffSets>()) {}

GameBuffComponent SoldierBuffHelper::BuffsAtBirth(const SoldierComponentData& soldier,
                                                  const std::vector<GameBuffBase>& active, Fix now) {
    const FightUnit unit = FightUnitOf(soldier);
    GameBuffComponent buffs;
    for (const GameBuffBase& buff : active) {
        if (!IsForSoldierEntities(buff) || !buff.IsBuffForTarget(unit)) continue;
        if (buff.Type() == GameBuffType::HOLD_STILL) {
            buffs.HoldStill.push_back({buff.UniqueId, buff.BuffId, now});
        } else {
            buffs.Elements.push_back({buff.UniqueId, buff.BuffId});
        }
    }
    // Needed even if no buff applies, since MaxHealthOf and others follow the Buffs pointer
    // without a check.
    FindSet(soldier.PlayerId, buffs);
    return buffs;
}

void SoldierBuffHelper::SoldierAddGameBuff(SoldierComponentData& soldier, GameBuffComponent& buffs,
                                           const GameBuffBase& buff, Fix now) {
    if (buff.Type() == GameBuffType::HOLD_STILL) {
        // The id check keeps a soldier from getting a buff twice if BuffsAtBirth gave it to him
        // before its queued addition arrives.
        if (std::ranges::count(buffs.HoldStill, buff.UniqueId, &HoldStillBuffElement::UniqueId) == 0)
            buffs.HoldStill.push_back({buff.UniqueId, buff.BuffId, now});
    } else if (std::ranges::count(buffs.Elements, buff.UniqueId, &SoldierBuffElement::UniqueId) == 0) {
        AddElement(soldier, buffs, {buff.UniqueId, buff.BuffId, now});
    }
}

void SoldierBuffHelper::SoldierRemoveGameBuff(SoldierComponentData& soldier, GameBuffComponent& buffs,
                                              const GameBuffBase& buff) {
    if (buff.Type() == GameBuffType::HOLD_STILL) {
        const auto holdStill = std::ranges::find(buffs.HoldStill, buff.UniqueId, &HoldStillBuffElement::UniqueId);
        if (holdStill == buffs.HoldStill.end()) return;
        // Comes before the erase, because it needs the id and the count in this entry to find the
        // stacks.
        RemoveStacks(soldier, buffs, *holdStill);
        buffs.HoldStill.erase(holdStill);
    } else {
        const auto element = std::ranges::find(buffs.Elements, buff.UniqueId, &SoldierBuffElement::UniqueId);
        if (element != buffs.Elements.end()) RemoveElement(soldier, buffs, size_t(element - buffs.Elements.begin()));
    }
}

const GameBuffConfig& SoldierBuffHelper::RowOf(const SoldierComponentData& soldier,
                                               const HoldStillBuffElement& holdStill) const {
    return *_tables.Of(soldier.PlayerId).Get<GameBuffConfig>().At(holdStill.BuffId);
}

void SoldierBuffHelper::AddStack(SoldierComponentData& soldier, GameBuffComponent& buffs,
                                 HoldStillBuffElement& holdStill) {
    AddElement(soldier, buffs, {holdStill.UniqueId, RowOf(soldier, holdStill).Integer(2)});
    ++holdStill.CurrentBuffCount;
}

// Removes all stacks that the soldier has gained from this buff. The stacks have the buff's UniqueId.
void SoldierBuffHelper::RemoveStacks(SoldierComponentData& soldier, GameBuffComponent& buffs,
                                     HoldStillBuffElement& holdStill) {
    // Goes from back to front, so that erasing an element only shifts places that have been
    // visited.
    for (size_t place = buffs.Elements.size(); place-- > 0 && holdStill.CurrentBuffCount > 0;) {
        if (buffs.Elements[place].UniqueId != holdStill.UniqueId) continue;
        RemoveElement(soldier, buffs, place);
        --holdStill.CurrentBuffCount;
    }
    // AddStack counts a stack even if its row is missing and nothing was added, so the loop can
    // end with a count above zero.
    holdStill.CurrentBuffCount = 0;
}

// Adds a buff, if its row exists. MAX_HP_RATE also heals the soldier by the health that it adds.
void SoldierBuffHelper::AddElement(SoldierComponentData& soldier, GameBuffComponent& buffs,
                                   SoldierBuffElement element) {
    const GameBuffConfig* row = _tables.Of(soldier.PlayerId).Get<GameBuffConfig>().At(element.Value);
    if (!row) return;
    buffs.Elements.push_back(element);
    FindSet(soldier.PlayerId, buffs);
    if (row->type != GameBuffType::MAX_HP_RATE) return;
    const int gain = int(row->Number(1) * soldier.Config->health);
    // Uses the limit of the new set, so FindSet must come first. With 100 base health and
    // Number(1) = 0.25, a soldier at 40 rises to 65 if the limit allows it.
    soldier.Health = std::min(soldier.Health + gain, MaxHealthOf(soldier, buffs));
}

void SoldierBuffHelper::RemoveElement(SoldierComponentData& soldier, GameBuffComponent& buffs, size_t place) {
    // Read before the erase, while Rows() still matches Elements place by place.
    const GameBuffType type = buffs.Buffs->Rows()[place]->type;
    buffs.Elements.erase(buffs.Elements.begin() + std::ptrdiff_t(place));
    FindSet(soldier.PlayerId, buffs);
    // Health above the new limit is cut, other health stays: at a limit of 100, 110 becomes 100,
    // but 65 remains 65.
    if (type == GameBuffType::MAX_HP_RATE) soldier.Health = std::min(soldier.Health, MaxHealthOf(soldier, buffs));
}

void SoldierBuffHelper::FindSet(int64_t playerId, GameBuffComponent& buffs) {
    _rowIds.clear();
    // Keeps the order of Elements, because Rows()[place] is taken as the row of Elements[place].
    for (const SoldierBuffElement& element : buffs.Elements) _rowIds.push_back(element.Value);
    buffs.Buffs = &_sets.Of(playerId, _rowIds);
}
