#include "view/lessons/levels/lesson_level.h"

#include <memory>
#include <optional>

#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/lessons/steps/building_steps.h"
#include "view/lessons/steps/camera_steps.h"
#include "view/lessons/steps/dialog_steps.h"

using enum GuideMarkType;

void LessonLevel::Finish(std::string key, int nextMap) const {
    const GuideFinishArg end = {std::move(key), nextMap};
    Stage().events.Dispatch<ON_GUIDE_FINISHED>(end);
}

void LessonLevel::OfferAgain(int map) {
    constexpr float ZoomTime = 1;
    Stage().FocusOn(Stage().CenterTile());
    ZoomOutFully(Stage(), *this, ZoomTime).OnComplete([this, map] {
        const GuideFinishArg end = {"guide_failed_description", map, false};
        Stage().events.Dispatch<ON_GUIDE_FINISHED>(end);
    });
}

void LessonLevel::HideHud(std::initializer_list<Ref<Object> GuideHud::*> parts) const {
    for (const auto part : parts) HideUI(Stage().hud.*part);
}

void LessonLevel::Say(GuideSteps& steps, std::vector<std::string> keys) {
    steps.Add<GuideStepShowGuideDialog>(std::move(keys));
}

void LessonLevel::Tip(GuideSteps& steps, GuideMarkType mark, std::string key, TipDirection direction) {
    steps.Add<GuideStepShowUITips>(mark, std::move(key), direction, true, true);
}

GuideStepBase& LessonLevel::Click(GuideSteps& steps, GuideMarkType mark) {
    return steps.Add<GuideStepFingerClickButton>(mark, TargetNullAction::NullBreak);
}

void LessonLevel::ChooseBuilding(GuideSteps& steps, GuideMarkType category, GuideMarkType tab) {
    Click(steps, BuildingButton);
    steps.Add<GuideStepFingerClickBuildingCategory>(category, tab);
    Click(steps, tab);
    steps.Add<GuideStepFingerClickBuildBuilding>("");
}

void LessonLevel::PlaceBuilding(GuideSteps& steps, const std::string& key, TileIndex tile) {
    steps.Add<GuideStepBuildBuilding>(key, tile, false);
    steps.Add<GuideStepClickBuildConfirmButton>(key, tile, "");
}

// The steps end early if a quick player has already taken a card with a unit.
void LessonLevel::TakeArmyCard(GuideSteps& steps, GuideMarkType card) const {
    const auto countUnits = [&match = Stage().match] {
        return match.Read<SoldierModel>().CountGroupsAndTowers(match.Read<MatchSetup>().localPlayerId);
    };
    const auto isTaken = [countUnits, before = std::make_shared<std::optional<int>>()] {
        if (!*before) *before = countUnits();  // Counts when the first step begins, not when it is added.
        return countUnits() > **before;
    };
    steps.Add<GuideStepFingerClickMilitaryButton>(TargetNullAction::NullBreak).SetForceFinished(isTaken);
    Click(steps, SoldierLevelUpResourceConfirm).SetForceFinished([this, isTaken] {
        return isTaken() || HasPaidForArmyCard();
    });
    steps.Add<GuideStepWaitForArmyCard>(card).SetForceFinished(isTaken);
    Click(steps, card).SetForceFinished(isTaken);
    Click(steps, SoldierLevelUpConfirmButton).SetForceFinished(isTaken);
}

bool LessonLevel::HasPaidForArmyCard() const {
    const LevelUpContentDao* offer = Stage().match.Read<LevelUpModel>().GetSoldierLevelUpContent();
    return offer && offer->paid;
}
