#include "view/hud/alerts/ui_red_area_panel.h"

#include "engine/motion/tweens.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/building/building_events.h"
#include "sim/map/map_algorithms.h"
#include "view/ui/framework/camera/camera_util.h"

void UIRedAreaPanel::Created() {
    for (const Ref<Image>& side : redSideList) side->GetObject().SetActive(false);
    _redSideShowedTimeList.assign(redSideList.size(), -2 * autoHideDuration);
    GetScope().Need<EventBus>().Listen<ON_BUILDING_HURT>(*this,
                                                         [this](const OnBuildingHurtArg& hit) { OnBuildingHurt(hit); });
}

void UIRedAreaPanel::Updated() {
    const double now = GetScope().Need<FrameClock>().UnscaledTime();
    if (!_updates.IsDue(now, autoHideDuration)) return;
    for (size_t side = 0; side < redSideList.size(); ++side) {
        if (now < _redSideShowedTimeList[side] + autoHideDuration) continue;
        GetScope().Need<Tweens>().Kill(*redSideList[side]);
        redSideList[side]->GetObject().SetActive(false);
    }
}

void UIRedAreaPanel::OnBuildingHurt(const OnBuildingHurtArg& hit) {
    enum Side { Top, Left, Bottom, Right };
    const auto& camera = GetScope().Get<CameraUtil>();
    Vector3 pixel = camera.WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(hit.index));
    if (pixel.z < 0) pixel = {-pixel.x, -pixel.y, pixel.z};
    if (pixel.x < 0) Show(Left);
    if (pixel.x > camera.ScreenSize().x) Show(Right);
    if (pixel.y < 0) Show(Bottom);
    if (pixel.y > camera.ScreenSize().y) Show(Top);
}

void UIRedAreaPanel::Show(size_t side) {
    _redSideShowedTimeList[side] = GetScope().Need<FrameClock>().UnscaledTime();
    Image& image = *redSideList[side];
    if (image.GetObject().IsActiveItself()) return;
    image.GetObject().SetActive(true);
    image.SetAlpha(0);
    UiTweens::Fade(image, alpha, fadeDuration).Loops(Endless, Loop::Yoyo);
}
