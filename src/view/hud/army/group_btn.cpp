#include "view/hud/army/group_btn.h"

#include "engine/time/frame_clock.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr double SecondsToSee = 0.2;

bool IsOn(const Image& exit, Vector2 finger) { return RectTransform::Of(exit.GetObject()).Contains(finger); }

}  // namespace

Color GroupBtn::TintForHealth(float health) {
    if (health <= 0) return {0.3f, 0.3f, 0.3f};
    return health <= 0.5f ? Color{1, 0.4f, 0.4f} : Color{};
}

void GroupBtn::LetBackKeyCallOffDrags() {
    auto& backKey = GetScope().Need<BackKey>().pressedBeside;
    EventTrigger& trigger = *GetObject().Get<EventTrigger>();
    trigger.onBeginDrag.Listen(*this,
                               [this, &backKey](const PointerData&) { backKey.Listen(*this, [this] { CallOff(); }); });
    trigger.onEndDrag.Listen(*this, [this, &backKey](const PointerData&) { backKey.Erase(*this); });
}

void GroupBtn::StartUpdates() {
    GetScope().Need<MatchTimers>().StartTimer(*this, UpdateInterval, [this] { OnUpdate(); });
    OnUpdate();
}

void GroupBtn::ShowExit(Image& exit, Vector2 finger) {
    if (!exit.GetObject().IsActive()) _exitsShownAt = GetScope().Need<FrameClock>().UnscaledTime();
    exit.GetObject().SetActive(true);
    exit.SetColor(IsOn(exit, finger) ? Color{0.78f, 0.2f, 0.2f} : Color{0.12f, 0.12f, 0.12f, 0.8f});
}

bool GroupBtn::HidesExit(Image& exit, Vector2 finger) const {
    const bool isSeen = GetScope().Need<FrameClock>().UnscaledTime() > _exitsShownAt + SecondsToSee;
    const bool isMeant = exit.GetObject().IsActive() && isSeen && IsOn(exit, finger);
    exit.GetObject().SetActive(false);
    return isMeant;
}

bool GroupBtn::IsViewHeld() const { return GetScope().Need<CameraHolder>().IsHeld(); }
bool GroupBtn::IsPlayBack() const { return GetScope().Need<MatchView>().IsPlayBack(); }

// Moves the view to the next place, or shows a hint if the view is held.
void GroupBtn::FocusOnNext(const std::vector<Vector3>& places) {
    if (places.empty()) return;
    if (IsViewHeld()) return HintView::ShowHint(GetScope(), "guide_drag_the_card");
    const CameraFocusOnPositionArg focus = {.Position = places[size_t(_focusedIndex++) % places.size()]};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
}
