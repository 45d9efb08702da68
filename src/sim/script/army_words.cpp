#include "sim/script/army_words.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "sim/commands/commands.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

void ExpectRoomForUnit(const SoldierModel& army) {
    if (army.CountGroupsAndTowers(LocalPlayer) >= army.GetMaxFightUnitCount()) throw Refused("the army is full");
}

template <typename Command>
void OrderForArmy(Match& match, Command command) {
    if (!match.Need<Commands>().Send(std::move(command))) throw Refused("it is refused");
}

std::string KnownUnit(std::string key, const Configurator& tables) {
    if (!tables.Get<SoldierGroupConfig>().Find(key) && !tables.Get<DefenceTowerConfig>().Find(key))
        throw std::runtime_error(fmt::format("\"{}\" is no group and no tower", key));
    return key;
}

// The unit that a choice adds, upgrades or improves.
std::string UnitOfChoice(const Match& match, const LevelUpSelection& selection) {
    if (const auto* group = std::get_if<LevelUpSelectionInfoAddNewSoldierGroupDao>(&selection))
        return match.Need<Configurator>().Get<SoldierGroupConfig>().At(group->configId)->soldier_key_prefix;
    if (const auto* group = std::get_if<LevelUpSelectionInfoUpgradeMilitaryDao>(&selection))
        return match.Need<SoldierModel>().GetSoldierGroupById(group->soldier_group_id)->Key();
    if (const auto* tower = std::get_if<LevelUpSelectionInfoAddDefenceTowerDao>(&selection)) return tower->buildingKey;
    if (const auto* tower = std::get_if<LevelUpSelectionInfoUpgradeDefenceTowerDao>(&selection))
        return tower->buildingKey;
    return std::get<LevelUpSelectionInfoAddInGameBuffDao>(selection).target;
}

// Tries the choices in the order of `wanted`, then the others, until one is possible.
bool ChooseMostWanted(Match& match, const LevelUpContentDao& offer, const std::vector<std::string>& wanted) {
    std::vector<size_t> places(offer.selections.size());
    std::iota(places.begin(), places.end(), 0);
    std::ranges::stable_sort(places, {}, [&](size_t place) {
        return std::ranges::find(wanted, UnitOfChoice(match, offer.selections[place]));
    });
    return std::ranges::any_of(
        places, [&](size_t place) { return match.Need<LevelUpRequests>().ChooseSoldierSelection(place); });
}

}  // namespace

namespace ArmyWords {

// Each call of the action does one step: it opens the offer, pays or chooses.
ScriptAction Recruit(ScriptLine& line, const Configurator& tables) {
    std::vector<std::string> wanted;
    while (!line.AtEnd()) wanted.push_back(KnownUnit(line.Text(), tables));
    return [wanted](Match& match) {
        auto& requests = match.Need<LevelUpRequests>();
        const LevelUpContentDao* offer = match.Need<LevelUpModel>().GetSoldierLevelUpContent();
        if (offer && offer->paid && ChooseMostWanted(match, *offer, wanted)) return;
        if (requests.PayForTrainSoldier()) return;
        if (!requests.OpenSoldierLevelUpPanel()) throw Refused("the fee is too high");
    };
}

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
    return [key = KnownUnit(line.Text(), tables)](Match& match) {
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
