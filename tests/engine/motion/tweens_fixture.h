/*
 * Gives the motion tests a clock moved by hand, a panel to animate and a list of what callbacks
 * said.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/time/frame_clock.h"

struct Panel : Owner {
    float alpha = 0;
    Vector3 place;
};

class TweensTest : public testing::Test {
protected:
    /* The clock has to read the new time before the tweens step, or they would move by the
       previous frame. */
    void Frame(double seconds) {
        time.Advance(seconds);
        clock.BeginFrame();
        tweens.Step();
    }
    std::function<void()> Say(std::string text) {
        return [this, text = std::move(text)] { said.push_back(text); };
    }

    ManualTime time;
    Scope app;
    FrameClock& clock = app.Make<FrameClock>(time);
    Tweens& tweens = app.Get<Tweens>();
    Panel panel;
    std::vector<std::string> said;
};
