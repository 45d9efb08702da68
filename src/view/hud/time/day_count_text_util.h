#pragma once

#include "engine/ui/text/label.h"

// Shows the number of the match's day in `text`. The first day is 1.
class DayCountTextUtil : public Component {
public:
    Ref<Label> text;

    RECORD(DayCountTextUtil, text)

private:
    void Started() override;
    void Show(int day) const;
};
