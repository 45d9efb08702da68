/*
 * Runs a lesson as a list of steps with one current step. Updated enters that step, then polls it
 * and moves the index forward or back, while questions about building reach the same step through
 * guide.limits. Once _finished is set, by the end of the steps or a game over, there is no current
 * step any more.
 */
#include "view/lessons/guide_level.h"

#include "sim/building/building_events.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/widgets/hints/hint_view.h"

void GuideLevelBase::Started() {
    _stage = std::make_unique<GuideStage>(GetScope());
    _stage->guide.limits = this;
    InitFuncOpen();
    HideUI(_stage->hud.LeftSwitcherBtnRoot);
    HideUI(_stage->hud.GameInfoButton);
    HideUI(_stage->hud.Experience);  // In lessons, a town levels up only when the guide says so.
    AddSteps(_guideSteps);
    const auto refuse = [this] {
        if (!_finished) HintView::ShowHint(_stage->scene, "guide_not_yet");
    };
    _stage->events.Listen<ON_HELD_VIEW_PULLED>(*this, refuse);
    if (!InternalSettingsPanel::CanShow(_stage->scene))
        _stage->scene.Need<BackKey>().pressedWithNothingOpen.Listen(*this, refuse);
    _stage->events.Listen<SET_GAME_OVER>(*this, [this](const GameOverArg&) { OnGuideGameOver(); });
}

void GuideLevelBase::Destroyed() {
    // Leaves the guide system without a pointer to a destroyed level. The stage is null if Started
    // never ran.
    if (_stage) _stage->guide.limits = nullptr;
}

// Enters the current step. In later frames, checks whether the step has ended.
void GuideLevelBase::Updated() {
    GuideStepBase* step = GetCurrentGuideStep();
    // StandBackForSettings is more than a test, as it also hides and restores panels. While the
    // settings are open, the step is neither entered nor checked.
    if (!step || _stage->guide.LockGuideStep.Locked() || _stage->StandBackForSettings()) return;
    if (!step->entered) {
        if (_stepForward)
            step->OnStepEnter(*_stage);
        else
            step->OnStepBackEnter(*_stage);
        return;
    }
    if (step->CheckFinish() || step->CheckWeakForceFinished()) {
        step->OnStepFinish();
        _stepForward = true;
        // With five steps, finishing index 4 gives 5, for which At returns null, so the lesson
        // ends below.
        ++_currentStepIndex;
    } else if (step->CheckBreak()) {
        step->OnStepBreak();
        _stepForward = false;
        // The previous step is entered by OnStepBackEnter in a later frame. If it breaks at once,
        // as a GuideStepActionOnce does, the lesson goes back one more.
        --_currentStepIndex;
    } else {
        step->OnUpdate();
    }
    if (_guideSteps.At(_currentStepIndex)) return;
    _finished = true;
    OnFinishGuide();
}

void GuideLevelBase::OnGuideGameOver() {
    if (_finished) return;
    GuideStepBase* step = GetCurrentGuideStep();
    // A step that was never entered has no stage yet, so its OnBreak must not run.
    if (step && step->entered) step->OnStepBreak();  // This also removes what the step shows.
    _finished = true;
    OnGuideFailed();
}

bool GuideLevelBase::IsBuildingStep() const {
    const GuideStepBase* step = GetCurrentGuideStep();
    return step && step->IsBuildingStep();
}

bool GuideLevelBase::CanBuildAt(std::string_view building, TileIndex index) const {
    const GuideStepBase* step = GetCurrentGuideStep();
    return step && step->CanBuildAt(building, index);
}

bool GuideLevelBase::CanBuildWall(std::span<const TileIndex> pieces) const {
    const GuideStepBase* step = GetCurrentGuideStep();
    // Without a current step walls are allowed, while CanBuildAt refuses buildings.
    return !step || step->CanBuildWall(pieces);
}

TileIndex GuideLevelBase::TileUnlockTarget() const {
    const GuideStepBase* step = GetCurrentGuideStep();
    return step ? step->TileUnlockTarget() : GuideSystem::NoTile;
}
