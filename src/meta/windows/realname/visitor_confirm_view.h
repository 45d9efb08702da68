#pragma once

#include "engine/routine/routine.h"
#include "engine/ui/text/label.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"

// Invites a guest to verify his identity. The button to go on as a guest only works once its countdown has ended.
class VisitorConfirmView : public RealNameQuestion {
public:
    static Ref<VisitorConfirmView> ShowWindow(Scope& app);

    struct Countdown {
        static constexpr int Whole = 6;
        int seconds = Whole;
        bool RefleshWaitTime = false;  // Whether an answer resets the countdown for the next question.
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
