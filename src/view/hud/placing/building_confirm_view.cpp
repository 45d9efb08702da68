#include "view/hud/placing/building_confirm_view.h"

#include "engine/base/scope.h"
#include "sim/building/building_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/building_head_follower.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/widgets/layout/free_place.h"

namespace {

// The space for the description, the stock and the buttons in the corner, in units of the canvas.
constexpr Edges OtherPanels = {.left = 420, .top = 64, .right = 8, .bottom = 84};

Rect RectOf(const Component& part) { return RectTransform::Of(part.GetObject()).WorldRect(); }

}  // namespace

Rect BuildingConfirmView::FreeView(Scope& scene) {
    const Canvas& canvas = *CanvasUtil::GameCanvas(scene);
    if (scene.Get<GuideSystem>().IsInGuideScene()) return RectOf(canvas);
    const auto& [left, top, right, bottom] = OtherPanels;
    const float unit = canvas.ScaleFactor();
    return Edges{left * unit, top * unit, right * unit, bottom * unit}.Inside(RectOf(canvas));
}

void BuildingConfirmView::Created() {
    Bind(ConfirmButton, CancelBtn);
    // In a lesson, these buttons are hidden. The player uses the ones in the corner of the screen.
    const bool isInLesson = GetScope().Get<GuideSystem>().IsInGuideScene();
    for (const Ref<Button>& button : {ConfirmButton, CancelBtn}) button->GetObject().SetActive(!isInLesson);
    GetScope().Get<RoomForHeads>().buttons = {RectTransform::Of(CancelBtn->GetObject()),
                                              RectTransform::Of(ConfirmButton->GetObject())};
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_DISABLE_BPH_CONFIRM_BTN>(*failedView,
                                              [this](const auto& refusal) { failedView->SetFailedReason(refusal); });
    events.Listen<ON_ENABLE_BPH_CONFIRM_BTN>(*failedView, [this] { failedView->ClearReasons(); });
    events.Listen<ON_GAME_OVER>(*this, [&events](const GameOverArg&) { events.Dispatch<ON_CANCEL_BUILD_BUILDING>(); });
}

void BuildingConfirmView::StayInFreeView() {
    const Rect free = FreeView(GetScope());
    GetScope().Get<RoomForHeads>().view = free;
    Rect all = RectOf(*failedView);
    if (ConfirmButton->GetObject().IsActive())
        all = Enclosing(Enclosing(RectOf(*CancelBtn), RectOf(*ConfirmButton)), all);
    const Vector2 way = WayInto(free, all);
    GetObject().SetPosition(GetObject().Position() + Vector3{way.x, way.y, 0});
}
