#pragma once

#include "engine/motion/tween.h"
#include "engine/record/record.h"
#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"

// Reports when its element has been held for `touchSeconds`, and when it is released after that.
class LongTouch : public Component, public PointerHandler {
public:
    float touchSeconds = 1.5f;
    Event<bool> onLongTouch;

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(LongTouch, touchSeconds)

private:
    void Disabled() override { LetGo(); }
    void LetGo();

    Tween _touching;
    bool _longTouched = false;
};
