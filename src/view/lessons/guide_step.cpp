/*
 * Handles what is common to guide steps: entering, leaving and cleaning up. Enter and Leave wrap
 * the hooks of the derived step, and whatever it registers through _listeners or _shown in between
 * is released by Leave. A step can therefore be entered again after it was left.
 */
#include "view/lessons/guide_step.h"

#include "engine/template/templates.h"
#include "sim/map/map_grid.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/widgets/hints/hint_view.h"

GuideStepBase& GuideStepBase::SetPrerequisite(std::function<bool()> holds) {
    _prerequisiteCallback = std::move(holds);
    return *this;
}

GuideStepBase& GuideStepBase::SetForceFinished(std::function<bool()> holds) {
    _forceFinishedCallback = std::move(holds);
    return *this;
}

void GuideStepBase::Enter(GuideStage& stage, Hook hook) {
    _stage = &stage;
    entered = true;
    // Cleared before the hook, because a hook may set them itself, as GuideStepAction does with
    // finished.
    breaked = finished = false;
    (this->*hook)();
}

void GuideStepBase::Leave(Hook hook) {
    entered = breaked = finished = false;
    (this->*hook)();
    // Comes after the hook, so OnFinish and OnBreak can still use the shown objects.
    HideShown();
    _listeners.clear();
}

void GuideStepBase::AnswerTaps(std::string_view hint) {
    // The lambda keeps only a view of the hint, so the text must live as long as the listener.
    const auto answer = [this, hint](Vector2 pixel) {
        const Vector3 place = _stage->scene.Get<CameraUtil>().GetScreenWorldPosition(pixel, 1);
        const bool isInFog =
            !_stage->match.Read<MapGrid>().IsTileUnlocked(MapAlgorithms::GetTileIndexByPosition(place));
        if (!isInFog) HintView::ShowHint(_stage->scene, hint);  // Taps on the fog have their own answer.
        return false;
    };
    _stage->scene.Need<TouchEventsListener>().ListenClickGesture(_listeners.emplace_back(), answer);
}

Object& GuideStepBase::Show(const std::string& key, const Ref<Object>& parent) {
    Object& shown = *_stage->scene.Need<Templates>().Instantiate(key, *parent);
    _shown.emplace_back(shown);
    return shown;
}

void GuideStepBase::ShowWayOut() { Show("guide_way_out", _stage->hud.PanelHolder); }

void GuideStepBase::HideShown() {
    for (const Ref<Object>& shown : _shown) {
        // The object may already have been destroyed elsewhere.
        if (shown) shown->Destroy();
    }
    _shown.clear();
}
