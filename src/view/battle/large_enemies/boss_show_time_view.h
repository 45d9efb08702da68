#pragma once

#include <string_view>

#include "engine/record/record.h"
#include "engine/ui/text/label.h"

// The name of a boss that makes its entrance (template "boss_show_time"). It fades by itself.
class BossShowTimeView : public Component {
public:
    Ref<Label> BossAlertText, BossToastText;
    RECORD(BossShowTimeView, BossAlertText, BossToastText)

    // `seconds` are unscaled.
    void Show(std::string_view bossKey, float seconds);
};
