#include "screen_sheet/screen_samples.h"

#include <map>

#include "engine/template/templates.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/basic/slider_bar.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/followers/ui_line_drawer.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace {

void ShowTownHall(Object& screen) {
    auto& preview = *screen.GetWithin<UICameraControllerBase>();
    preview.Background.SetQualityStyle(1);
    preview.InitRotateAngle = 0;
    preview.SetModel("headquarter_2", UICameraControllerBase::PresetEuler::Building, 25);
}

// What a tip points at, or an icon flies to.
RectTransform& AddCounterBeside(Object& screen) {
    Object& counter = *screen.GetScope().Need<Templates>().Instantiate("kit_counter", *screen.Parent());
    counter.SetSiblingIndex(0);
    counter.GetWithin<Label>()->SetText("318");
    RectTransform::Of(counter).SetPlacement(Anchor::TopLeft, {24, -24}, {96, 44});
    return RectTransform::Of(counter);
}

Vector3 MiddleOfTown(Object& screen) {
    const CameraUtil& camera = screen.GetScope().Get<CameraUtil>();
    return camera.GetScreenWorldPosition(camera.ScreenSize() / 2, 1);
}

void FlyFromTown(Object& screen) {
    screen.Get<FlyingIcon>()->Init(AddCounterBeside(screen), MiddleOfTown(screen), {}, {});
}

void FlyFromScreen(Object& screen) {
    screen.Get<FlyingIconScreenPosOnly>()->Init(screen.Position(), AddCounterBeside(screen), {});
}

void ShowWound(Object& screen) {
    screen.Get<ProgressBar>()->SetProgress(0.7f);
    screen.Get<UISceneFollower>()->followConstantPos = true;
    screen.Get<UISceneFollower>()->constantPos = MiddleOfTown(screen);
}

void MoveWidgets(Object& screen) {
    for (const auto& [name, from, to] : {std::tuple{"gain", 0.3f, 0.8f}, {"loss", 0.9f, 0.4f}}) {
        screen.FindWithin(name)->Get<ProgressBar>()->SetProgress(from);
        screen.FindWithin(name)->Get<ProgressBar>()->DoFillAmount(to, 3);
    }
    screen.GetWithin<SliderBar>()->SetEnable(true);
    screen.GetWithin<SliderBar>()->SetRatio(0.75f);
    for (const float x : {-120.f, 0.f, 120.f}) screen.GetWithin<UILineDrawer>()->AddLine({0, 26}, {x, -26}, 4);
}

const std::map<std::string_view, void (*)(Object& screen)> Samples = {
    {"exp_flying_icon", FlyFromScreen},    {"kit_scene_bar", ShowWound}, {"model_preview", ShowTownHall},
    {"resource_flying_icon", FlyFromTown}, {"sample_kit", ShowTownHall}, {"sample_widgets", MoveWidgets},
};

}  // namespace

void FillWithSample(std::string_view key, Object& screen) {
    if (const auto sample = Samples.find(key); sample != Samples.end()) sample->second(screen);
}
