#pragma once

#include "engine/motion/tween.h"
#include "engine/object/object.h"
#include "engine/record/record.h"

// A loading window. It blocks touches at once, but appears only after `showLatency` seconds.
class UILoading : public Component {
public:
    float showLatency = 0.8f;
    Ref<Object> spinner;

    static constexpr const char* UsualWindow = "UILoading";   // A window on its own canvas, in front of the scene.
    static constexpr const char* PlainWindow = "ui_loading";  // On its parent's canvas. Appears at once.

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
