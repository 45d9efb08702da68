/*
 * Checks what the local player asks for and sends it as commands, without changing the models
 * itself. A level-up takes two steps: Open requests an offer, and Choose sends the command for the
 * chosen card, followed by one that uses up the offer. For the army, the fee must be paid in
 * between. One Errand each for town and army remembers what is under way, and the code that
 * receives the commands must report back through it, or further choices stay blocked.
 */
#include "sim/units/progress/level_up_requests.h"

#include <utility>

#include "sim/building/building_model.h"
#include "sim/building/sent_orders.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/soldier_offers.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

// Translates a choice into the command that carries it out. std::visit needs an overload for each
// type in LevelUpSelection, so a new type does not compile until it gets one here.
struct CommandOfChoice {
    UnlockLab operator()(const LevelUpSelectionInfoUnlockBuildingDao& discovery) const {
        // Dereferences the item without a check. Choose calls IsLocked first, which rejects an
        // unknown id.
        return {.key = lab.GetLabItemConfigByIndex(discovery.lab_item_id)->key};
    }
    TakeResourcesCard operator()(const LevelUpSelectionInfoAddResourcesDao&) const { return {}; }
    TakeBuildingCountCard operator()(const LevelUpSelectionInfoAddBuildingCountDao& building) const {
        return {.key = building.duplicate_item_key};
    }
    AddSoldierGroup operator()(const LevelUpSelectionInfoAddNewSoldierGroupDao& group) const {
        return {.configId = group.configId, .leaderNameId = army.GenerateGroupNameId()};
    }
    UpgradeSoldierGroup operator()(const LevelUpSelectionInfoUpgradeMilitaryDao& group) const {
        return {.groupId = group.soldier_group_id};
    }
    UnlockDefenceTower operator()(const LevelUpSelectionInfoAddDefenceTowerDao& tower) const {
        return {.key = tower.buildingKey};
    }
    UpgradeDefenceTower operator()(const LevelUpSelectionInfoUpgradeDefenceTowerDao& tower) const {
        return {.key = tower.buildingKey};
    }
    AddHeroBuff operator()(const LevelUpSelectionInfoAddInGameBuffDao& card) const {
        return {.id = card.id, .target = card.target, .tag = card.extraTag};
    }

    const LabModel& lab;
    const SoldierModel& army;
};

}  // namespace

LevelUpRequests::LevelUpRequests(Scope& match)
    : _events(match.Need<EventBus>()),
      _buildings(match.Need<BuildingModel>()),
      _lab(match.Need<LabModel>()),
      _army(match.Need<SoldierModel>()),
      _soldierOffers(match.Need<SoldierOffers>()),
      _levels(match.Need<LevelUpModel>()),
      _commands(match.Need<Commands>()),
      _orders(match.Need<SentOrders>()) {}

template <typename OpenCommand>
bool LevelUpRequests::Open(Errand& errand) {
    errand._hasClicked = true;  // Set before sending: in a battle, Send can run the command at once.
    if (_commands.Send(OpenCommand())) return true;
    // Nothing was sent, so an offer that arrives later must not count as an answer to this click.
    errand._hasClicked = false;
    return false;
}

// Allows the player to choose again. A choice that he sent before has arrived by now, or is lost.
bool LevelUpRequests::Errand::OnOpenArrived() {
    _isChoiceOnItsWay = false;
    // Clears the click while returning it, so one click is answered once.
    return std::exchange(_hasClicked, false);
}

template <typename UseCommand>
bool LevelUpRequests::Choose(Errand& errand, const LevelUpContentDao& offer, size_t place) {
    // While a choice is on its way the offer may still be in the model, and a second click would
    // take another card from it.
    if (errand._isChoiceOnItsWay || place >= offer.selections.size()) return false;
    const LevelUpSelection& selection = offer.selections[place];
    // SendChoice comes last, because it is the one check here that sends something.
    if (IsLocked(selection) || !_soldierOffers.IsValid(selection) || !SendChoice(selection)) return false;
    // Set before the next Send, which can run the command at once. If OnChoiceArrived is called
    // during it, setting the flag afterwards would undo that and block the next choice.
    errand._isChoiceOnItsWay = true;
    return _commands.Send(UseCommand());
}

bool LevelUpRequests::SendChoice(const LevelUpSelection& selection) {
    const ResourceCost cost = _soldierOffers.GetCost(selection);
    const auto send = [&](const auto& choice) { return _orders.Send(CommandOfChoice{_lab, _army}(choice), {cost}); };
    // Checks the cost first, so that a choice the player can't afford sends nothing.
    return _orders.CanPay(cost) && std::visit(send, selection);
}

bool LevelUpRequests::IsLocked(const LevelUpSelection& selection) const {
    if (const auto* discovery = std::get_if<LevelUpSelectionInfoUnlockBuildingDao>(&selection)) {
        const LabItemConfig* item = _lab.GetLabItemConfigByIndex(discovery->lab_item_id);
        // An item that needs headquarter level 4 is locked at level 3 and free from level 4 on.
        return !item || _buildings.Data().headquarterLevel < item->headquarter_level;
    }
    return _soldierOffers.IsLocked(selection);
}

bool LevelUpRequests::ReachesLastLevel(const LevelUpSelection& selection) const {
    return _soldierOffers.CountLevelsLeft(selection) == 1;
}

bool LevelUpRequests::OpenLabLevelUpPanel() {
    return _levels.IsAbleToUpgradeLevel() && Open<OpenLabSelectionPanel>(_labErrand);
}

bool LevelUpRequests::ChooseLabSelection(size_t place) {
    const LevelUpContentDao* offer = _levels.GetLabLevelUpContent();
    // Checks the experience again, because it can fall after the offer was opened, for example
    // when a building is removed.
    return offer && _levels.IsAbleToUpgradeLevel() && Choose<UseLabLevelUpContent>(_labErrand, *offer, place);
}

GrabSoldierUpgradeCostArg LevelUpRequests::GetSoldierUpgradeCost() const {
    return _events.Ask<GRAB_SOLDIER_UPGRADE_COST>();
}

bool LevelUpRequests::IsAbleToTrain() const {
    const LevelUpContentDao* offer = _levels.GetSoldierLevelUpContent();
    // A paid offer can be opened again even if the player could not afford the fee now.
    return (offer && offer->paid) || _orders.CanPay(GetSoldierUpgradeCost().ToCost());
}

bool LevelUpRequests::OpenSoldierLevelUpPanel() { return IsAbleToTrain() && Open<ClickMilitaryButton>(_soldierErrand); }

bool LevelUpRequests::PayForTrainSoldier() {
    const LevelUpContentDao* offer = _levels.GetSoldierLevelUpContent();
    // `paid` becomes true only when the command is carried out. Until then IsFeeOnItsWay keeps a
    // second click from paying twice. An offer without choices is not charged for.
    if (!offer || offer->paid || offer->selections.empty() || IsFeeOnItsWay()) return false;
    const ResourceCost cost = GetSoldierUpgradeCost().ToCost();
    // The leading :: picks the command type, because this method has the same name.
    return _orders.CanPay(cost) && _orders.Send(::PayForTrainSoldier(), {cost});
}

bool LevelUpRequests::IsFeeOnItsWay() const { return _orders.Has(::PayForTrainSoldier::Id); }

bool LevelUpRequests::ChooseSoldierSelection(size_t place) {
    const LevelUpContentDao* offer = _levels.GetSoldierLevelUpContent();
    // Unlike the town's choice, this one depends on the fee and not on experience.
    return offer && offer->paid && Choose<UseSoldierLevelUpContent>(_soldierErrand, *offer, place);
}
