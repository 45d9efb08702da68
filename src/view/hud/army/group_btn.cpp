#include "view/hud/army/group_btn.h"

#include "engine/ui/core/pointers.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/timers/match_timers.h"

Color GroupBtn::TintForHealth(float health) {
    if (health <= 0) return {0.3f, 0.3f, 0.3f};
    return health <= 0.5f ? Color{1, 0.4f, 0.4f} : Color{};
}

void GroupBtn::StartUpdates() {
    GetScope().Need<MatchTimers>().StartTimer(*this, Fix(0.2), [this] { OnUpdate(); });
    OnUpdate();
}

Vector2 GroupBtn::Pointer() const { return GetScope().Need<Pointers>().Position(); }

bool GroupBtn::IsPointerOverImage(const Image& image) const {
    return RectTransform::Of(image.GetObject()).Contains(Pointer());
}

void GroupBtn::ShowExit(Image& exit) const {
    exit.GetObject().SetActive(true);
    exit.SetColor(IsPointerOverImage(exit) ? Color{0.78f, 0.2f, 0.2f} : Color{0.12f, 0.12f, 0.12f, 0.8f});
}

bool GroupBtn::HidesExit(Image& exit) const {
    const bool isOver = exit.GetObject().IsActive() && IsPointerOverImage(exit);
    exit.GetObject().SetActive(false);
    return isOver;
}

bool GroupBtn::IsViewLocked() const { return GetScope().Need<CameraHolder>().LockMoving.Locked(); }

void GroupBtn::FocusOnNext(const std::vector<Vector3>& places) {
    if (places.empty() || IsViewLocked()) return;
    const CameraFocusOnPositionArg focus = {.Position = places[size_t(_focusedIndex++) % places.size()]};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
}
