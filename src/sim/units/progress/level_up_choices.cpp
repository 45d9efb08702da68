#include "sim/units/progress/level_up_choices.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/random/seeded_random.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/data/match_tables.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/lab_offer.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/progress/progress_events.h"
#include "sim/units/soldiers/soldier_model.h"

LevelUpChoices::LevelUpChoices(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _timer(match.Need<GameTimer>()),
      _lab(match.Need<LabModel>()),
      _army(match.Need<SoldierModel>()),
      _buildings(match.Need<BuildingModel>()),
      _stock(match.Need<ResourceModel>()),
      _model(match.Need<LevelUpModel>()),
      _requests(match.Need<LevelUpRequests>()),
      _cues(match.Need<Cues>()) {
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
    commands.Handle<PayForTrainSoldier>([this](const auto& command) {
        if (IsSelf(command.playerId)) OnInputPayForTrainSoldier();
    });
}

// The town's level

void LevelUpChoices::OnInputOpenLabLevelUpPanel() {
    GenerateLabLevelUpContentDao();
    if (_requests.OnOpenArrived()) _cues.Tell<SHOW_LAB_LEVEL_UP_CONTENT>();
}

// The draw follows from the match alone, so that its record offers the same again.
void LevelUpChoices::GenerateLabLevelUpContentDao() {
    const LevelUpContentDao* offer = _model.GetLabLevelUpContent();
    const LevelConfig* level = _model.GetCurrentLevelConfig();
    if (!level || (offer && !offer->selections.empty())) return;
    StateHash seed;
    seed.Shared("", std::array<int64_t, 4>{_setup.seed, PlayerId(), _model.CurrentLevel(), _timer.CurrentTime().Raw()});
    SeededRandom random(int32_t(seed.SharedValue() >> 33));
    _model.AddLabUpgradeContent(
        {.selections = DrawLabSelections(_lab, *level, _buildings.Data().headquarterLevel, random)});
}

// Null also when he has lost experience since it was made.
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
        return card && card->active && card->duplicate_item_key == key;
    };
    const LevelUpContentDao* offer = UsableLabOffer();
    const DuplicateItemConfig* item = _tables.Get<DuplicateItemConfig>().Find(key);
    const BuildingConfig* building = _tables.Get<BuildingConfig>().Find(key);
    if (offer && item && building && std::ranges::any_of(offer->selections, isTheCard))
        _buildings.AddBuildingLeftCount(*building, item->count);
}

void LevelUpChoices::OnInputUseLabLevelUpContent() {
    _requests.OnChoiceArrived();
    if (!UsableLabOffer()) return;
    _stock.AddBuffPoint(float(_model.GetCurrentLevelConfig()->gain_points));
    _model.OnUpgrade();
    _model.UseLabUpgradeContent();
    _cues.Tell<LAB_LEVEL_UP_FINISH>();
}

// The soldiers

const LevelUpContentDao& LevelUpChoices::GenerateSoldierLevelUpContent(
    const std::function<std::vector<LevelUpSelection>()>& draw) {
    const LevelUpContentDao* present = _model.GetSoldierLevelUpContent();
    LevelUpContentDao offer = present ? *present : LevelUpContentDao();
    const bool isStale = std::erase_if(offer.selections, [this](const auto& choice) { return !IsValid(choice); }) > 0;
    const bool isEmpty = offer.selections.empty();
    if (isEmpty) offer.selections = draw();
    if (isStale || isEmpty) _model.AddSoldierUpgradeContent(std::move(offer));
    return *_model.GetSoldierLevelUpContent();
}

// What has reached its last level cannot be upgraded any more.
bool LevelUpChoices::IsValid(const LevelUpSelection& selection) const {
    const auto canRise = [](const auto* unit) { return unit && !unit->IsMaxLevel(); };
    if (const auto* group = std::get_if<LevelUpSelectionInfoUpgradeMilitaryDao>(&selection))
        return canRise(_army.GetSoldierGroupById(group->soldier_group_id));
    if (const auto* tower = std::get_if<LevelUpSelectionInfoUpgradeDefenceTowerDao>(&selection))
        return canRise(_army.GetDefenceTowerDaoByKey(tower->buildingKey));
    return true;
}

void LevelUpChoices::OnInputPayForTrainSoldier() {
    const GrabSoldierUpgradeCostArg cost = _events.Ask<GRAB_SOLDIER_UPGRADE_COST>();
    _stock.OnMakeResourceModification(cost.resList);
    _stock.ModifyProductionDic(cost.proList);
    _model.PayForTrainSoldier();
}
