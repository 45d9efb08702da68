#pragma once

#include <string>
#include <vector>

#include "engine/task/task.h"
#include "engine/ui/controls/dropdown.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"
#include "online/realname/records/real_name_config.h"

// Asks the player who he is.
class VerifyRealNameView : public RealNameQuestion {
public:
    // Opens no form before EasyRealNameAgent is ready, or while a RealNameGuideView or VisitorConfirmView is open.
    static void ShowRealNameView(Scope& app, const std::string& calledFrom);
    static void HideRealNameView(Scope& app);

    struct Offer {
        bool isChange = false;  // The player was verified before.
        bool canClose = false, canVisit = false;
        // If the player may not play, `mustQuit` offers to end the game, and `mustLeave` to go to another scene.
        bool mustQuit = false, mustLeave = false;
        bool canLogOut = false;
        int identifyTypes = int(IdentifyType::IdCard);
    };
    void Init(const Offer& offer);  // An open form can be updated, and keeps what was typed.

    std::string CalledFrom;

    Ref<Label> DecribeText;
    Ref<Dropdown> IdentifyTypeDropdown;
    Ref<InputField> NameInputField, IdCardNumberInputField, YearInputField, MonthInputField, DayInputField;
    Ref<Object> NameGa, idGa, birthGa;
    Ref<Object> ExitBtn, VisitorBtn, VerifyRealNameBtn, CustomerServiceBtn, QuitBtn, KnowBtn, LogOutBtn;

    void OnClickVisitor();
    void OnClickVerify() { Submit(); }
    void OnClickCustomerService();
    void OnClickLeave();
    void OnClickLogOut();
    bool OnEvent(NavigationEvent event) override;

    RECORD_OF_BASE(VerifyRealNameView, RealNameQuestion, DecribeText, IdentifyTypeDropdown, NameInputField,
                   IdCardNumberInputField, YearInputField, MonthInputField, DayInputField, NameGa, idGa, birthGa,
                   ExitBtn, VisitorBtn, VerifyRealNameBtn, CustomerServiceBtn, QuitBtn, KnowBtn, LogOutBtn)
    HANDLERS(VerifyRealNameView, OnClickVisitor, OnClickVerify, OnClickCustomerService, OnClickLeave, OnClickLogOut)

private:
    void OnAwake() override;
    void OfferTypes(int identifyTypes);
    void RefleshIndentify();
    Task<> Submit();

    std::string _text;
    std::vector<IdentifyType> _offered;
    IdentifyType _identifyType = IdentifyType::IdCard;
};
