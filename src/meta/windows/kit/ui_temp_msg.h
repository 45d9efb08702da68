#pragma once

#include <string_view>

#include "engine/motion/ease.h"
#include "engine/record/record.h"
#include "engine/ui/text/label.h"

// A line that is shown for some seconds at the upper rim of its canvas. It lets touches through.
class UITempMsg : public Component {
public:
    Ref<Label> text;
    EaseKind ease = EaseKind::Linear;

    static void ShowTmpMsg(Object& canvas, std::string_view msg, float seconds, const char* key = "window_message");

    RECORD(UITempMsg, text, ease)

private:
    void Slide(float stayTime);
};
