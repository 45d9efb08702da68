#pragma once

#include "engine/record/record.h"
#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"

// Not used by the game yet. Distinguishes single from double taps.
class DoubleClickHandler : public Component, public PointerHandler {
public:
    float DelayTime = 0.25f;
    Event<> ClickEvent, DoubleClickEvent;

    void OnClick() { ClickEvent.Raise(); }
    void OnDoubleClick() { DoubleClickEvent.Raise(); }

    bool Takes(PointerEvent event, const PointerData&) const override { return event == PointerEvent::Click; }
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(DoubleClickHandler, DelayTime, ClickEvent, DoubleClickEvent)
    HANDLERS(DoubleClickHandler, OnClick, OnDoubleClick)

private:
    void Decide();

    int _clickCount = 0;
    bool _isLock = false;
};
