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

    // The object behind the blocker. Found at the press, because the click may close the screen first.
    Ref<Object> _behind;
    Ref<Object> _pressed;
};

// Closes the screen at the next press beside it, except a press on `opener`. The press also has its usual effect.
void CloseAtPressBeside(ScreenBase& screen, Ref<Object> opener = {});
