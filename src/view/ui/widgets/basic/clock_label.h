#pragma once

#include <functional>
#include <string>

#include "engine/ui/text/label.h"

// Renews the label of its object once a second: for times that run.
class ClockLabel : public Component {
public:
    void Follow(std::function<std::string()> text);

private:
    void Updated() override;

    std::function<std::string()> _text;
    double _lastUpdate = 0;
};
