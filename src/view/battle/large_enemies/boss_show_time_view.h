#pragma once

#include <string_view>

#include "engine/record/record.h"
#include "engine/ui/text/label.h"

// Names a boss that makes its entrance, and fades by itself. It comes as the template "boss_show_time".
class BossShowTimeView : public Component {
public:
    Ref<Label> BossAlertText, BossToastText;
    RECORD(BossShowTimeView, BossAlertText, BossToastText)

    // `seconds` are unscaled.
    void Show(std::string_view bossKey, float seconds);
};
