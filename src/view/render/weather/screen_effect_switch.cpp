/*
 * Announces an effect as on or off through the EventBus, once per change, and never for "empty".
 */
#include "view/render/weather/screen_effect_switch.h"

#include "engine/base/scope.h"

void ScreenEffectSwitch::Switch(bool active) {
    if (effect_key == "empty" || _active == active) return;
    _active = active;
    const SetScreenEffectActiveArg effect = {effect_key, active};
    GetScope().Need<EventBus>().Dispatch<SET_SCREEN_EFFECT_ACTIVE>(effect);
}
