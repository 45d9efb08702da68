#include "sim/units/progress/level_up_requests.h"

#include <utility>

#include "sim/building/building_model.h"
#include "sim/commands/commands.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"

LevelUpRequests::LevelUpRequests(Scope& match)
    : _buildings(match.Need<BuildingModel>()),
      _lab(match.Need<LabModel>()),
      _levels(match.Need<LevelUpModel>()),
      _commands(match.Need<Commands>()) {}

bool LevelUpRequests::OpenLabLevelUpPanel() {
    if (!_levels.IsAbleToUpgradeLevel()) return false;
    _hasClicked = true;  // In a battle the command arrives within the next call.
    if (_commands.Send(OpenLabSelectionPanel())) return true;
    _hasClicked = false;
    return false;
}

// A choice that was sent before it has arrived by now, or never will.
bool LevelUpRequests::OnOpenArrived() {
    _isChoiceOnItsWay = false;
    return std::exchange(_hasClicked, false);
}

bool LevelUpRequests::IsLocked(const LevelUpSelection& selection) const {
    if (const auto* discovery = std::get_if<LevelUpSelectionInfoUnlockBuildingDao>(&selection)) {
        const LabItemConfig* item = _lab.GetLabItemConfigByIndex(discovery->lab_item_id);
        return !item || _buildings.Data().headquarterLevel < item->headquarter_level;
    }
    const auto* building = std::get_if<LevelUpSelectionInfoAddBuildingCountDao>(&selection);
    return building && !building->active;
}

bool LevelUpRequests::ChooseLabSelection(size_t place) {
    const LevelUpContentDao* offer = _levels.GetLabLevelUpContent();
    if (_isChoiceOnItsWay || !offer || place >= offer->selections.size() || !_levels.IsAbleToUpgradeLevel())
        return false;
    if (IsLocked(offer->selections[place]) || !SendChoice(offer->selections[place])) return false;
    _isChoiceOnItsWay = true;
    return _commands.Send(UseLabLevelUpContent());
}

bool LevelUpRequests::SendChoice(const LevelUpSelection& selection) {
    if (const auto* discovery = std::get_if<LevelUpSelectionInfoUnlockBuildingDao>(&selection))
        return _commands.Send(UnlockLab{.key = _lab.GetLabItemConfigByIndex(discovery->lab_item_id)->key});
    if (const auto* building = std::get_if<LevelUpSelectionInfoAddBuildingCountDao>(&selection))
        return _commands.Send(TakeBuildingCountCard{.key = building->duplicate_item_key});
    return _commands.Send(TakeResourcesCard());
}
