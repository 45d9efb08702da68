#pragma once

#include "engine/motion/tween.h"
#include "engine/object/object.h"
#include "engine/record/record.h"

// A loading window, one of each kind for a parent. It blocks touches at once, but may appear only in a long wait.
class UILoading : public Component {
public:
    float showLatency = 0.8f;
    Ref<Object> spinner;

    // UsualWindow is in front of all scenes. PlainWindow is an ordinary child of its parent, and appears at once.
    static constexpr const char* UsualWindow = "UILoading";
    static constexpr const char* PlainWindow = "ui_loading";

    // The window closes after `destroyTime` seconds, or never if that is below 0. Another call restarts the time.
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
