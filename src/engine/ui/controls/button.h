#pragma once

#include "engine/ui/controls/selectable.h"

// "Button": {"onClick": "Close"}. All listeners are called, in the order in which they were added, even if the first
// one closes the screen.
class Button : public Selectable {
public:
    Event<> onClick;

    RECORD_OF_BASE(Button, Selectable, onClick)

private:
    void Clicked() override { onClick.Raise(); }
};
