#pragma once

#include "engine/object/component.h"

// Makes the label of its object tell how long the room server takes to answer; -1ms while it does not.
class RttText : public Component {
    void Updated() override;
};
