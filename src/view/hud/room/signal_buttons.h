#pragma once

#include "engine/event/event_bus.h"
#include "engine/ui/core/image.h"
#include "engine/ui/core/pointer_handler.h"

// Asks the small map to send a dropped signal. The map sets `Done` if the signal was dropped on it.
struct TrySendSignalArg {
    Vector2 ScreenPosition;
    int SignalId = 0;
    bool Done = false;
};
struct TRY_SEND_SIGNAL_ON_MINIMAP : EventWith<TrySendSignalArg> {};

// A button that is dragged onto the land or the small map, to send a signal there.
class SignalButton : public Component, public PointerHandler {
public:
    Ref<Image> Icon;

    void Init(int signalId);

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(SignalButton, Icon)

private:
    void Disabled() override { PutBack(); }

    void ExplainDrag() const;
    void PutBack() const;
    void Send(const PointerData& pointer) const;

    int _signalId = 0;
};

// A button for each signal. Only cooperative matches have them, and replays do not.
class SignalButtonGroup : public Component {
    void Started() override;
};
