#pragma once

#include "engine/event/event_bus.h"
#include "engine/ui/text/label.h"
#include "view/settings/frame_meter.h"

class FrameClock;

// Asked on the app's bus: how long a message takes to the room and back, on average.
struct RoundTripTimeArg {
    int milliseconds = -1;  // Without a connection.
};
struct GRAB_ROOM_ROUND_TRIP_TIME : EventWith<RoundTripTimeArg> {};

// Shows twice a second how quick the connection to the room is, from green to red, and measures the frame rate.
class UIShowGameStatus : public Component {
public:
    Ref<Label> FPSText;
    RECORD(UIShowGameStatus, FPSText)

    float Fps() const { return _meter.Fps(); }

    // For a debugging control: moves the camera's near plane.
    void OnNearChange(float near);

private:
    void Created() override;
    void Updated() override;

    const FrameClock* _clock = nullptr;
    const EventBus* _appEvents = nullptr;
    FrameMeter _meter;
    int _shown = -1;  // In milliseconds.
};
