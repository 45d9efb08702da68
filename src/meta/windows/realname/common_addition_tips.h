#pragma once

#include <string>

#include "engine/ui/text/label.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"

// Tells a player that he may not play, or not pay.
class CommonAdditionTips : public RealNameQuestion {
public:
    // While the player is asked for his identity, the tip is only a short message.
    static void ShowTips(Scope& app, const std::string& tip, bool fromTimeAddition);

    struct Tip {
        std::string text, changeText;  // An empty changeText hides the button for changing the identity.
        bool mustQuit = false, canLogOut = false;
        bool fromPlayTimeAddition = false;
    };
    void Init(const Tip& tip);

    Ref<Label> TipText, changeLabel;
    Ref<Object> ConfirmBtn, ChangeRealNameBtn, QuitBtn, LogOutBtn;

    void OnClickConfirm();
    void OnClickChangeRealName();
    void OnClickLogOut();

    RECORD_OF_BASE(CommonAdditionTips, RealNameQuestion, TipText, changeLabel, ConfirmBtn, ChangeRealNameBtn, QuitBtn,
                   LogOutBtn)
    HANDLERS(CommonAdditionTips, OnClickConfirm, OnClickChangeRealName, OnClickLogOut)

private:
    bool _fromPlayTimeAddition = false;
};
