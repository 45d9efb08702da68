#include "engine/ui/core/event_trigger.h"

namespace {

// In the order of PointerEvent.
constexpr Event<PointerData> EventTrigger::*TriggerEvents[] = {
    &EventTrigger::onEnter,   &EventTrigger::onExit,   &EventTrigger::onDown,      &EventTrigger::onUp,
    &EventTrigger::onClick,   &EventTrigger::onSubmit, &EventTrigger::onBeginDrag, &EventTrigger::onDrag,
    &EventTrigger::onEndDrag, &EventTrigger::onWheel};

}  // namespace

bool EventTrigger::Takes(PointerEvent event, const PointerData&) const {
    // Takes the start of an action even if only a later part has a listener. An object that ignores Enter gets no Exit.
    if (event == PointerEvent::Enter && onExit.HasListeners()) return true;
    if (event == PointerEvent::Down && onUp.HasListeners()) return true;
    if (event == PointerEvent::BeginDrag && (onDrag.HasListeners() || onEndDrag.HasListeners())) return true;
    return (this->*TriggerEvents[int(event)]).HasListeners();
}

void EventTrigger::OnPointer(PointerEvent event, const PointerData& pointer) {
    (this->*TriggerEvents[int(event)]).Raise(pointer);
}
