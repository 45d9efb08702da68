#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "view/ui/widgets/basic/clock_label.h"

// The tab for one day of a new player's tasks.
class BeginnerTaskTab : public Component {
public:
    Ref<Button> ButtonClick;
    Ref<Label> _dayText;
    Ref<ClockLabel> _progressText;
    Ref<Image> _iconImage;
    Ref<Object> chosen;

    void Init(int day, bool isShown);

    RECORD(BeginnerTaskTab, ButtonClick, _dayText, _progressText, _iconImage, chosen)

private:
    int64_t SecondsUntilDay() const;  // Zero or negative once the day has come.
    std::string ProgressText() const;

    int _day = 0;
};
