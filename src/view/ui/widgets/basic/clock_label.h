#pragma once

#include <functional>
#include <string>

#include "engine/ui/text/label.h"

// Updates its object's label once a second.
class ClockLabel : public Component {
public:
    void Follow(std::function<std::string()> text);

private:
    void Updated() override;

    std::function<std::string()> _text;
    double _lastUpdate = 0;
};
