#pragma once

#include "engine/routine/routine.h"
#include "engine/ui/text/label.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"

// Asks a guest whether he would rather say who he is. He may go on as a guest after some seconds, which count on where
// they stopped when the question is asked again.
class VisitorConfirmView : public RealNameQuestion {
public:
    static Ref<VisitorConfirmView> ShowWindow(Scope& app);

    struct Countdown {
        static constexpr int Whole = 6;
        int seconds = Whole;
        bool RefleshWaitTime = false;  // It begins anew with each question.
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
