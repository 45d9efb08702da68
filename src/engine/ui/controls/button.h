#pragma once

#include "engine/ui/controls/selectable.h"

// "Button": {"onClick": "Close"}. Listeners hear in the order in which they came, all of them, also when the first has
// closed the screen.
class Button : public Selectable {
public:
    Event<> onClick;

    RECORD_OF_BASE(Button, Selectable, onClick)

private:
    void Clicked() override { onClick.Raise(); }
};
