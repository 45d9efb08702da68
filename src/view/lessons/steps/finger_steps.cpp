#include "view/lessons/steps/finger_steps.h"

#include "sim/data/localization.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_spotlight.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/soldier_level_up_panel.h"

void GuideStepFingerClickButton::OnEnter() {
    if (PointAtMark()) ListenToMark();
}

void GuideStepFingerClickButton::OnBackEnter() {
    OnEnter();
    if (!FindMark(markType)) breaked = true;
}

Ref<GuideMark> GuideStepFingerClickButton::PointAtMark() {
    const Ref<GuideMark> mark = FindMark(markType);
    if (!mark) {
        EndWithoutTarget();
        return {};
    }
    const Ref<Object>& panels = Stage().hud.PanelHolder;
    if (HoldsTaps()) Stage().Uncover(*mark);  // The player cannot uncover it himself while taps are blocked.
    if (ShowSpotLight) {
        Show("guide_spotlight", panels).Get<GuideSpotlight>()->FocusOn(mark->GetObject(), filterRaycast, false);
        ShowWayOut();
    }
    _finger = Show("guide_finger", panels);
    _finger->Get<GuideFinger>()->followTarget = mark->GetObject();
    return mark;
}

// Uncovers the target again, because a quick tap can hide it before the spotlight blocks taps.
void GuideStepFingerClickButton::OnUpdate() {
    const Ref<GuideMark> mark = FindMark(markType);
    if (HoldsTaps() && mark && !finished && !Stage().IsTalking()) Stage().Uncover(*mark);
}

void GuideStepFingerClickButton::ListenToMark() {
    On<ON_CLICK_GUIDE_MARK>([this](const GuideMark& mark) {
        if (mark.markType == markType) finished = true;
    });
    On<ON_REMOVE_GUIDE_MARK>([this](const GuideMark& mark) {
        if (!finished && mark.markType == markType) OnMarkRemoved();
    });
    On<ON_GUIDE_MARK_INTERACT_CHANGE>([this](const GuideMark& mark) {
        if (!finished && !mark.IsInteractable()) breaked = true;
    });
}

void GuideStepFingerClickButton::OnMarkRemoved() {
    const Ref<GuideMark> another = FindMark(markType);
    if (!another) return EndWithoutTarget();
    if (_finger) _finger->Get<GuideFinger>()->followTarget = another->GetObject();
}

void GuideStepFingerClickButton::EndWithoutTarget() {
    (nullAction == TargetNullAction::NullFinish ? finished : breaked) = true;
}

void GuideStepFingerClickButton::ShowTip(const Ref<GuideMark>& mark, const std::string& key, TipDirection direction) {
    Scope& scene = Stage().scene;
    const std::string text = scene.Need<Localization>().GetLocalizedStr(key);
    const Ref<ToolTipsView> tip = ShowToolTipView(scene, mark->GetObject().Get<RectTransform>(), text, false, key);
    if (tip) tip->SetTipsDirection(direction);
}

void GuideStepFingerClickButtonWithTooltip::OnEnter() {
    PointWithTip();
    if (!finished && !breaked) ListenToMark();
}

void GuideStepFingerClickButtonWithTooltip::PointWithTip() {
    const Ref<GuideMark> mark = PointAtMark();
    if (mark && !_tooltipKey.empty() && _tooltipKey != "empty") ShowTip(mark, _tooltipKey, _direction);
}

void GuideStepFingerClickButtonWithTooltip::OnBreak() {
    if (!_tooltipKey.empty()) Stage().views.HideUIView(typeid(ToolTipsView));
}

void GuideStepFingerClickButtonWithDialog::OnEnter() {
    GuideStepFingerClickButton::OnEnter();
    if (!finished && !breaked && !_dialogKey.empty()) Stage().AskFor(_dialogKey);
}

void GuideStepFingerClickButtonWithDialog::OnBreak() {
    if (!_dialogKey.empty()) Stage().StopTalking();
}

bool GuideStepFingerClickMilitaryButton::CheckFinish() {
    return finished && Stage().panels.IsPanelVisible(typeid(SoldierLevelUpPanel));
}
bool GuideStepForceClickMilitaryButton::CheckFinish() {
    return finished && Stage().panels.IsPanelVisible(typeid(SoldierLevelUpPanel));
}
bool GuideStepFingerClickResearchButton::CheckFinish() {
    return finished && Stage().panels.IsPanelVisible(typeid(LabLevelUpPanel));
}
bool GuideStepForceClickResearchButton::CheckFinish() {
    return finished && Stage().panels.IsPanelVisible(typeid(LabLevelUpPanel));
}

bool GuideStepFingerClickBuildingCategory::IsNextThere() const {
    return _nextMarkType != GuideMarkType::None && FindMark(_nextMarkType);
}

void GuideStepFingerClickBuildingCategory::OnEnter() {
    if (IsNextThere())
        finished = true;
    else
        GuideStepFingerClickButton::OnEnter();
}

void GuideStepFingerClickBuildingCategory::OnUpdate() {
    if (IsNextThere()) finished = true;
}

void GuideStepFingerClickBuildBuilding::OnEnter() {
    if (Stage().PlaceHolder()) {  // A double tap on the card has already begun the placement.
        finished = true;
        return;
    }
    GuideStepFingerClickButtonWithTooltip::OnEnter();
    On<ENTER_BUILDING_PLACE_HOLDER>([this](const PlaceHolderArg&) { finished = true; });
}

// Breaks the step if the button is disabled, for example by a quick tap on another building.
void GuideStepFingerClickBuildBuilding::OnUpdate() {
    GuideStepFingerClickButtonWithTooltip::OnUpdate();
    const Ref<GuideMark> mark = FindMark(markType);
    if (mark && !mark->GetObject().Get<Button>()->interactable) breaked = true;
}

void GuideStepClickMapButton::OnEnter() {
    if (Stage().events.Ask<GRAB_MINIMAP_STATE>().isEnlarged == _isEnlarge) {
        finished = true;
        return;
    }
    GuideStepFingerClickButtonWithTooltip::OnEnter();
    const auto finish = [this] {
        if (!breaked) finished = true;
    };
    if (_isEnlarge)
        On<ENLARGE_MINI_MAP>(finish);
    else
        On<SHRINK_MINI_MAP>(finish);
}

void GuideStepFingerClickBuilding::OnEnter() {
    if (Stage().BuildingAt(_buildingIndex)) {
        auto& finger = *Show("guide_finger", Stage().hud.IconHolder).Get<GuideFinger>();
        finger.constantPosition = GuideStage::PositionOf(_buildingIndex);
    }
    On<ON_BUILDING_SELECTED>([this](const BuildingDao& building) {
        if (building.index == _buildingIndex) finished = true;
    });
    On<ON_BUILDING_UNSELECTED>([this](const BuildingDao& building) {
        if (building.index == _buildingIndex) breaked = true;
    });
}

void GuideStepFingerClickBuildingWithDialog::OnEnter() {
    GuideStepFingerClickBuilding::OnEnter();
    if (!finished && !breaked && !_dialogKey.empty()) Stage().AskFor(_dialogKey);
}

void GuideStepFingerClickBuildingWithDialog::OnBreak() {
    if (!_dialogKey.empty()) Stage().StopTalking();
}
