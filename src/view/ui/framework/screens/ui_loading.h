#pragma once

#include "engine/motion/tween.h"
#include "engine/object/object.h"
#include "engine/record/record.h"

// The window of a wait, one under each parent. It swallows touches at once, but shows only when the wait gets long.
class UILoading : public Component {
public:
    float showLatency = 0.8f;
    Ref<Object> spinner;

    // It goes by itself after `destroyTime` seconds. Asked again, it counts them anew.
    static void ShowLoadingWindow(Object& parent, float destroyTime);
    static void HideLoadingWindow(Object& parent);

    RECORD(UILoading, showLatency, spinner)

private:
    void Updated() override;

    void Appear();
    void CountDown(float seconds);
    void Hide();

    Tween _countdown;
};
