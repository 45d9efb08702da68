#pragma once

#include "engine/record/record.h"
#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"

// Raises an event for each action of a pointer on its object.
class EventTrigger : public Component, public PointerHandler {
public:
    Event<PointerData> onEnter, onExit, onDown, onUp, onClick, onSubmit, onBeginDrag, onDrag, onEndDrag, onWheel;

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(EventTrigger, onEnter, onExit, onDown, onUp, onClick, onSubmit, onBeginDrag, onDrag, onEndDrag, onWheel)
};
