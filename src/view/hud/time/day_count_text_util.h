#pragma once

#include "engine/ui/text/label.h"

// The number of the day, from 1 on.
class DayCountTextUtil : public Component {
public:
    Ref<Label> text;

    RECORD(DayCountTextUtil, text)

private:
    void Started() override;
    void Show(int day) const;
};
