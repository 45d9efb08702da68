#pragma once

#include "engine/ui/core/pointer_handler.h"

// Lets a tap on a blocker also reach what lies behind it.
class UIPassClickEvent : public Component, public PointerHandler {
public:
    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    void Disabled() override { PassRelease({}); }

    void PassPress(PointerData pointer);
    void PassRelease(const PointerData& pointer);
    void PassClick(PointerData pointer) const;

    // Found at the press: by the click the blocker's screen has closed, and another may have opened.
    Ref<Object> _behind;
    Ref<Object> _pressed;
};
