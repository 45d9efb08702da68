#pragma once

#include <string>

#include "meta/windows/accounts/account_information_row.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Shows the account's values at the time of opening, and the ways to change them.
class AccountInformationView : public EUIBaseView {
public:
    Ref<AccountInformationRow> EmailContent, PhoneNumberContent, ChannelName_ChannelUidContent, PlayerIdContent,
        DeviceIdContent, LocalCloudSaveTagContent, ChannelUIDContent;
    Ref<Label> ExplainText;
    Ref<Object> BtnContent;
    Ref<Object> ChangeEmailBtn, ChangePasswordBtn, ChangePhoneBtn, BindPhoneBtn, BindAppleBtn, BindGoogleBtn, LogOutBtn;

    void ClickChangeEmailBtn();
    void ClickChangePasswordBtn();
    void ClickChangePhoneBtn();
    void ClickBindPhoneBtn();
    void ClickBindAppleBtn();
    void ClickBindGoogleBtn();
    void ClickLogOutBtn();

    RECORD_OF_BASE(AccountInformationView, EUIBaseView, EmailContent, PhoneNumberContent, ChannelName_ChannelUidContent,
                   PlayerIdContent, DeviceIdContent, LocalCloudSaveTagContent, ChannelUIDContent, ExplainText,
                   BtnContent, ChangeEmailBtn, ChangePasswordBtn, ChangePhoneBtn, BindPhoneBtn, BindAppleBtn,
                   BindGoogleBtn, LogOutBtn)
    HANDLERS(AccountInformationView, ClickChangeEmailBtn, ClickChangePasswordBtn, ClickChangePhoneBtn,
             ClickBindPhoneBtn, ClickBindAppleBtn, ClickBindGoogleBtn, ClickLogOutBtn)

private:
    void OnAwake() override;
    void AddExplain(const Ref<AccountInformationRow>& row);
    void ShowValues();
    void Show(AccountInformationRow& row, const std::string& value, const std::string& knownToTheGame);
    void FixData(AccountInformationRow& row, const std::string& value);
    std::string IdentityInChannel() const;
    void ShowButtons();
};
