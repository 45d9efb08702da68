#pragma once

#include "engine/ui/core/pointer_handler.h"

class ScreenBase;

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

// Without a blocker: closes the screen at the next press beside it, which still does what it is for. One on the element
// that has opened it is left to that, so that it may close what it opens.
void CloseAtPressBeside(ScreenBase& screen, Ref<Object> opener = {});
