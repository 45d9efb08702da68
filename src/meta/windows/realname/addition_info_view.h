#pragma once

#include <string>

#include "engine/task/task.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/windows/kit/long_touch.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"

// Shows the player's identity, playing time, payments and limits.
class AdditionInfoView : public EUIBaseView {
public:
    static Ref<AdditionInfoView> ShowInfo(Scope& app, const std::string& calledFrom);
    static void HideInfo(Scope& app);

    // The caption of the button that opens the identity form. Empty if the player may not change his identity.
    static std::string ChangeTextOf(Scope& app);

    void RefleshData();

    float RefleshUIInterval = 30;  // Seconds.
    Ref<Label> DecribeText, changeLabel;
    Ref<Object> ReVerifyRealNameBtn;
    Ref<Button> DescribeBgBtn;
    Ref<LongTouch> longTouch;

    void OnClickChangeRealName();

    RECORD_OF_BASE(AdditionInfoView, EUIBaseView, RefleshUIInterval, DecribeText, changeLabel, ReVerifyRealNameBtn,
                   DescribeBgBtn, longTouch)
    HANDLERS(AdditionInfoView, OnClickChangeRealName)

private:
    void Updated() override;
    void ListenToGestures();
    Task<> OfferToRefresh();
    Task<> OfferToClear();

    std::string _calledFrom;
    float _time = 0;
};
