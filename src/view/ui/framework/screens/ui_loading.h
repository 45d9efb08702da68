#pragma once

#include "engine/motion/tween.h"
#include "engine/object/object.h"
#include "engine/record/record.h"

// The window of a wait, one under each parent. It swallows touches at once, but may show only when the wait gets long.
class UILoading : public Component {
public:
    float showLatency = 0.8f;
    Ref<Object> spinner;

    // The first lies in front of all scenes, the second like any other child of its parent. That one shows at once.
    static constexpr const char* UsualWindow = "UILoading";
    static constexpr const char* PlainWindow = "ui_loading";

    // It goes by itself after `destroyTime` seconds, or below 0 never. Asked again, it counts them anew.
    static void ShowLoadingWindow(Object& parent, float destroyTime, const char* key = UsualWindow);
    static void HideLoadingWindow(Object& parent, const char* key = UsualWindow);

    RECORD(UILoading, showLatency, spinner)

private:
    void Updated() override;

    void Appear();
    void CountDown(float seconds);
    void Hide();

    Tween _countdown;
};
