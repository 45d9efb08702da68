#pragma once

#include "engine/object/component.h"

// Shows its object, a mark beside a window's title, only where the distribution wants it.
class T3Logo : public Component {
    void Created() override;
};
