/*
 * Carries out the local player's level-up commands for the town and for the army. Both follow the
 * same path: opening makes an offer or keeps the present one, and a final command uses it up. In
 * between, the town has separate commands that hand out the content of cards, while the army's
 * offer must be paid for. LevelUpModel holds the offers, and the two errands in LevelUpRequests
 * decide whether an opened panel is still to be shown. Conditions are checked when a command is
 * carried out, so one that arrives too late does nothing to the stock or the level.
 */
#include "sim/units/progress/level_up_choices.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/random/seeded_random.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/core/resource_events.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/lab_offer.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/progress/progress_events.h"
#include "sim/units/progress/soldier_offers.h"
#include "sim/units/soldiers/soldier_model.h"

LevelUpChoices::LevelUpChoices(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _timer(match.Need<GameTimer>()),
      _lab(match.Need<LabModel>()),
      _army(match.Need<SoldierModel>()),
      _soldierOffers(match.Need<SoldierOffers>()),
      _buildings(match.Need<BuildingModel>()),
      _economy(match.Need<ResourceController>()),
      _stock(match.Need<ResourceModel>()),
      _model(match.Need<LevelUpModel>()),
      _requests(match.Need<LevelUpRequests>()),
      _cues(match.Need<Cues>()) {
    // The handlers skip commands of other players, because the offers, stock and research used
    // here are the local player's.
    auto& commands = match.Need<Commands>();
    commands.Handle<OpenLabSelectionPanel>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputOpenLabLevelUpPanel();
    });
    commands.Handle<TakeResourcesCard>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputTakeResourcesCard();
    });
    commands.Handle<TakeBuildingCountCard>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputTakeBuildingCountCard(command.key);
    });
    commands.Handle<UseLabLevelUpContent>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputUseLabLevelUpContent();
    });
    commands.Handle<ClickMilitaryButton>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputClickMilitaryButton();
    });
    commands.Handle<PayForTrainSoldier>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputPayForTrainSoldier();
    });
    commands.Handle<UseSoldierLevelUpContent>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputUseSoldierLevelUpContent();
    });
}

// The seed depends only on the match, so that a record of the match leads to the same offers.
SeededRandom LevelUpChoices::RandomForOffer(int number) const {
    // The current time is part of the seed, so a replay gets the same offer only if it handles the
    // command at the same game time. The shift by 33 keeps the top 31 bits of a 64-bit value,
    // which fit into int32_t.
    StateHash seed;
    seed.Shared("", std::array<int64_t, 4>{_setup.seed, PlayerId(), number, _timer.CurrentTime().Raw()});
    return SeededRandom(int32_t(seed.SharedValue() >> 33));
}

void LevelUpChoices::OnInputOpenLabLevelUpPanel() {
    GenerateLabLevelUpContentDao();
    // The offer is made even if the errand no longer wants the panel. Only the cue that shows it
    // depends on the answer.
    if (_requests.LabErrand().OnOpenArrived()) _cues.Tell<SHOW_LAB_LEVEL_UP_CONTENT>();
}

void LevelUpChoices::GenerateLabLevelUpContentDao() {
    const LevelUpContentDao* offer = _model.GetLabLevelUpContent();
    const LevelConfig* level = _model.GetCurrentLevelConfig();
    // An offer that still has selections is kept, so that reopening the panel can't draw different
    // ones. Without a row for the current level there is nothing to offer.
    if (!level || (offer && !offer->selections.empty())) return;
    SeededRandom random = RandomForOffer(_model.CurrentLevel());
    _model.AddLabUpgradeContent(
        {.selections = DrawLabSelections(_lab, *level, _buildings.Data().headquarterLevel, random)});
}

// The current offer. Null if there is none, or if the player no longer has enough experience.
const LevelUpContentDao* LevelUpChoices::UsableLabOffer() const {
    return _model.IsAbleToUpgradeLevel() ? _model.GetLabLevelUpContent() : nullptr;
}

void LevelUpChoices::OnInputTakeResourcesCard() {
    const LevelUpContentDao* offer = UsableLabOffer();
    if (!offer) return;
    for (const LevelUpSelection& selection : offer->selections) {
        if (const auto* card = std::get_if<LevelUpSelectionInfoAddResourcesDao>(&selection))
            _stock.OnMakeResourceModification(card->resourceList);
    }
}

void LevelUpChoices::OnInputTakeBuildingCountCard(const std::string& key) {
    const auto isTheCard = [&](const LevelUpSelection& selection) {
        const auto* card = std::get_if<LevelUpSelectionInfoAddBuildingCountDao>(&selection);
        // A card that isn't active can be part of the offer but can't be taken.
        return card && card->active && card->duplicate_item_key == key;
    };
    const LevelUpContentDao* offer = UsableLabOffer();
    const DuplicateItemConfig* item = _tables.Get<DuplicateItemConfig>().Find(key);
    const BuildingConfig* building = _tables.Get<BuildingConfig>().Find(key);
    // The key must have a row in both tables and match a card in the current offer. The command
    // alone is not enough to raise the limit.
    if (offer && item && building && std::ranges::any_of(offer->selections, isTheCard))
        _buildings.AddBuildingLeftCount(*building, item->count);
}

void LevelUpChoices::OnInputUseLabLevelUpContent() {
    // Comes before the check, so that the errand learns of the choice even if the offer can no
    // longer be used.
    _requests.LabErrand().OnChoiceArrived();
    if (!UsableLabOffer()) return;
    // Must come before OnUpgrade, so that the points are those of the level being completed and
    // not of the next one.
    _stock.AddBuffPoint(float(_model.GetCurrentLevelConfig()->gain_points));
    _model.OnUpgrade();
    _model.UseLabUpgradeContent();
    _cues.Tell<LAB_LEVEL_UP_FINISH>();
}

void LevelUpChoices::OnInputClickMilitaryButton() {
    GenerateSoldierLevelUpContent();
    if (_requests.SoldierErrand().OnOpenArrived()) _cues.Tell<SHOW_SOLDIER_LEVEL_UP_CONTENT>();
}

// Removes choices that are no longer possible. If the player can't take any of the rest, makes a new offer.
void LevelUpChoices::GenerateSoldierLevelUpContent() {
    // Works on a copy, or on an empty offer if there is none, and stores it only at the end.
    LevelUpContentDao offer = _model.Data().soldier_level_up_content.value_or(LevelUpContentDao());
    const auto isStale = [this](const LevelUpSelection& choice) { return !_soldierOffers.IsValid(choice); };
    const bool hasShrunk = std::erase_if(offer.selections, isStale) > 0;
    const bool leavesAChoice = _soldierOffers.HasOpenChoice(offer.selections);
    // Nothing needs storing if no choice was removed and one can still be taken. If one of three
    // is stale and another is open, the two that are left are stored without a new draw.
    if (leavesAChoice && !hasShrunk) return;
    // The operator ~ turns sequence 0 into -1 and 4 into -5, so the two kinds of offer never share
    // a number.
    if (!leavesAChoice) {
        // The army's offers have negative numbers, because the town's offers use 0 and up.
        SeededRandom random = RandomForOffer(~_army.Data().sequence);
        // Replaces only the selections. The copy keeps its `paid` mark, which is passed on with
        // the new choices.
        offer.selections = _soldierOffers.GenerateUpgradeContent(random);
        // A lesson always offers the same choices, even if the player has already taken the only one.
        if (std::ranges::all_of(offer.selections, isStale)) offer.selections.clear();
    }
    _model.AddSoldierUpgradeContent(std::move(offer));
}

// Checks the cost again, because the stock may have changed since the player sent the command.
void LevelUpChoices::OnInputPayForTrainSoldier() {
    const LevelUpContentDao* offer = _model.GetSoldierLevelUpContent();
    const GrabSoldierUpgradeCostArg cost = _requests.GetSoldierUpgradeCost();
    const bool canPay =
        _stock.CheckResourceListSatisfied(cost.resList) && _economy.CheckProductionListSatisfied(cost.proList);
    // The `paid` mark keeps a repeated command from charging the player twice for one offer.
    if (!offer || offer->paid || !canPay) return;
    _stock.OnMakeResourceModification(cost.resList);
    _stock.ModifyProductionDic(cost.proList);
    _model.PayForTrainSoldier();
}

void LevelUpChoices::OnInputUseSoldierLevelUpContent() {
    _requests.SoldierErrand().OnChoiceArrived();
    const LevelUpContentDao* offer = _model.GetSoldierLevelUpContent();
    // Payment has to come first. An unpaid offer stays as it is, although the errand has already
    // been told of the choice.
    if (!offer || !offer->paid) return;
    _model.UseSoldierUpgradeContent();
    // Reads the row before LevelUp, so that the experience is that of the level just finished.
    // Without a row there is no experience, but the army still levels up.
    if (const SoldierUpgradeLevelConfig* level = _army.GetCurrentSoldierUpgradeLevelConfig())
        _events.Ask<ADD_EXP>({.exp = level->exp});
    _army.LevelUp();
    _cues.Tell<SOLDIER_LEVEL_UP_FINISH>();
}
