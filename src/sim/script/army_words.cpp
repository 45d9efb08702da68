#include "sim/script/army_words.h"

#include <fmt/format.h>

#include "sim/commands/commands.h"
#include "sim/data/configurator.h"
#include "sim/match/match.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

void ExpectRoomForUnit(const SoldierModel& army) {
    if (army.CountGroupsAndTowers(LocalPlayer) >= army.GetMaxFightUnitCount()) throw Refused("the army is full");
}

template <typename Command>
void OrderForArmy(Match& match, Command command) {
    if (!match.Need<Commands>().Send(std::move(command))) throw Refused("it is refused");
}

}  // namespace

namespace ArmyWords {

ScriptAction Train(ScriptLine& line, const Configurator& tables) {
    const std::string key = line.Text();
    const SoldierGroupConfig* group = tables.Get<SoldierGroupConfig>().Find(key);
    if (!group) throw std::runtime_error(fmt::format("\"{}\" is no group", key));
    return [configId = group->id](Match& match) {
        const auto& army = match.Need<SoldierModel>();
        ExpectRoomForUnit(army);
        OrderForArmy(match, AddSoldierGroup{.configId = configId, .leaderNameId = army.GenerateGroupNameId()});
    };
}

ScriptAction Unlock(ScriptLine& line, const Configurator& tables) {
    const std::string key = line.Text();
    if (!tables.Get<DefenceTowerConfig>().Find(key)) throw std::runtime_error(fmt::format("\"{}\" is no tower", key));
    return [key](Match& match) {
        const auto& army = match.Need<SoldierModel>();
        if (army.GetDefenceTowerDaoByKey(key)) throw Refused("it is unlocked already");
        ExpectRoomForUnit(army);
        OrderForArmy(match, UnlockDefenceTower{.key = key});
    };
}

ScriptAction Promote(ScriptLine& line, const Configurator& tables) {
    const std::string key = line.Text();
    if (!tables.Get<SoldierGroupConfig>().Find(key) && !tables.Get<DefenceTowerConfig>().Find(key))
        throw std::runtime_error(fmt::format("\"{}\" is no group and no tower", key));
    return [key](Match& match) {
        const auto& army = match.Need<SoldierModel>();
        for (const SoldierGroupDao* group : army.GetPlayerSoldierGroupList()) {
            if (group->Key() == key && !group->IsMaxLevel())
                return OrderForArmy(match, UpgradeSoldierGroup{.groupId = group->groupId});
        }
        const DefenceTowerDao* tower = army.GetDefenceTowerDaoByKey(key);
        if (!tower || tower->IsMaxLevel()) throw Refused("the army has none below its last level");
        OrderForArmy(match, UpgradeDefenceTower{.key = key});
    };
}

Fix CountSoldiers(const Match& match) { return int(match.Need<SoldierModel>().GetPlayerSoldierList().size()); }

}  // namespace ArmyWords
