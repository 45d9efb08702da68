#pragma once

#include "engine/ui/text/label.h"

// A notification mark: a number, or a dot for something that is not counted.
class CountBadge : public Component {
public:
    Ref<Label> count;
    Ref<Object> dot;

    void SetCount(int number);
    void SetDot(bool isOn);

    RECORD(CountBadge, count, dot)

private:
    void Show(bool isOn, bool isCounted);
};
