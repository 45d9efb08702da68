#pragma once

#include <string>

#include "engine/event/event_bus.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

// What the player has done in the interface. Raised on the app's bus, for the analytics.
struct TrackUiEventArg {
    std::string eventKey;
    std::string properties;  // A JSON object.
};
struct TRACK_UI_EVENT : EventWith<const TrackUiEventArg> {};

// Not used by the game yet. Reports each click on its object's button.
class TrackBtnClick : public Component {
public:
    std::string buttonKey = "default_btn_key";

    RECORD(TrackBtnClick, buttonKey)

private:
    void Created() override;
};
