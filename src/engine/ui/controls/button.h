#pragma once

#include "engine/ui/controls/selectable.h"

// In a template: "Button": {"onClick": "Close"}.
class Button : public Selectable {
public:
    Event<> onClick;

    RECORD_OF_BASE(Button, Selectable, onClick)

private:
    void Clicked() override { onClick.Raise(); }
};
