#pragma once

#include "engine/routine/routine.h"
#include "engine/ui/text/label.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"

// Offers a guest to verify his identity. He may go on as a guest after some seconds. If he is asked again, the
// countdown continues where it stopped.
class VisitorConfirmView : public RealNameQuestion {
public:
    static Ref<VisitorConfirmView> ShowWindow(Scope& app);

    struct Countdown {
        static constexpr int Whole = 6;
        int seconds = Whole;
        bool RefleshWaitTime = false;  // Restarts the countdown for each question.
    };

    Ref<Label> txGuest;

    void OnClickVerify();
    void OnClickClose();
    bool OnEvent(NavigationEvent event) override;

    RECORD_OF_BASE(VisitorConfirmView, RealNameQuestion, txGuest)
    HANDLERS(VisitorConfirmView, OnClickVerify, OnClickClose)

private:
    void OnAwake() override;
    Countdown& GetCountdown() const;
    Routine CountDown();
    void EndQuestion();
};
