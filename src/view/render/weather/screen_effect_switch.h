#pragma once

#include <string>

#include "engine/event/event_bus.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

// Sent on the scene's EventBus to switch an effect over the whole picture on or off.
struct SetScreenEffectActiveArg {
    std::string key;
    bool active = false;
};
struct SET_SCREEN_EFFECT_ACTIVE : EventWith<const SetScreenEffectActiveArg> {};

// Keeps an effect over the whole picture on while its object exists.
class ScreenEffectSwitch : public Component {
public:
    std::string effect_key = "empty";
    RECORD(ScreenEffectSwitch, effect_key)

private:
    void Started() override { Switch(true); }
    void Destroyed() override { Switch(false); }
    void Switch(bool active);

    bool _active = false;
};
