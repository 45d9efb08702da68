#include "screen_sheet/screen_samples.h"

#include <map>

#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace {

void ShowTownHall(Object& screen) {
    auto& preview = *screen.GetWithin<UICameraControllerBase>();
    preview.Background.SetQualityStyle(1);
    preview.InitRotateAngle = 0;
    preview.SetModel("headquarter_2", UICameraControllerBase::PresetEuler::Building, 25);
}

const std::map<std::string_view, void (*)(Object& screen)> Samples = {
    {"model_preview", ShowTownHall},
    {"sample_kit", ShowTownHall},
};

}  // namespace

void FillWithSample(std::string_view key, Object& screen) {
    if (const auto sample = Samples.find(key); sample != Samples.end()) sample->second(screen);
}
