/*
 * Effects that stay off until a switch event carrying their own key arrives. The flag it sets is
 * read through CheckCanExecute before drawing.
 */
#include "view/render/passes/camera_effect.h"

#include "engine/base/scope.h"
#include "view/render/weather/screen_effect_switch.h"

void CameraEffect::Started() {
    GetScope().Need<EventBus>().Listen<SET_SCREEN_EFFECT_ACTIVE>(*this, [this](const SetScreenEffectActiveArg& effect) {
        if (effect.key == key) active = effect.active;
    });
}

void HeatDistortion::Execute(ScenePicture& picture) {
    if (!material) return;
    material->Set("_Picture", picture.Colors());
    picture.Cover(*material);
}
