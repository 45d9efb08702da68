#pragma once

#include "engine/object/component.h"

// A logo beside a window's title. Hidden unless the distribution requires it.
class T3Logo : public Component {
    void Created() override;
};
