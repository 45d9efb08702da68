#include "meta/windows/accounts/account_information_view.h"

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/base/while_alive.h"
#include "meta/windows/accounts/account_actions.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/accounts/session/account_texts.h"
#include "online/platform/agents/agent_hub.h"

namespace {

std::string TextOfId(int64_t id) { return id > 0 ? std::to_string(id) : ""; }

}  // namespace

void AccountInformationView::OnAwake() {
    ExplainText->GetObject().SetActive(false);
    for (const auto& row : {EmailContent, PhoneNumberContent, ChannelName_ChannelUidContent, PlayerIdContent,
                            DeviceIdContent, LocalCloudSaveTagContent, ChannelUIDContent})
        AddExplain(row);
    if (!GetScope().Find<AccountStateManager>()) return;
    ShowValues();
    ShowButtons();
}

void AccountInformationView::AddExplain(const Ref<AccountInformationRow>& row) {
    row->InfoBtn->onLongTouch.Listen(*this, [this, row](bool held) {
        row->picture->SetActive(!held);
        if (held) ExplainText->SetText(GetScope().Need<App>().Get<Accounts::Localization>().Text(row->explanation));
        ExplainText->GetObject().SetActive(held);
    });
}

void AccountInformationView::ShowValues() {
    const auto& accounts = GetScope().Need<AccountStateManager>();
    const Accounts::User& user = accounts.State.User;
    const std::string device = accounts.Events.GetLocalDeviceId().value_or(accounts.State.UniqueId);
    Show(*EmailContent, user.Email, user.Email);
    Show(*PhoneNumberContent, user.Phone, user.Phone);
    Show(*ChannelName_ChannelUidContent, TextOfId(user.Id), user.AccountName);
    Show(*PlayerIdContent, TextOfId(user.PlayerId), TextOfId(user.PlayerId));
    Show(*DeviceIdContent, device, device);
    LocalCloudSaveTagContent->Show(accounts.Events.GetLocalDataId().value_or(""));
    ChannelUIDContent->Show(IdentityInChannel());
}

void AccountInformationView::Show(AccountInformationRow& row, const std::string& value,
                                  const std::string& knownToTheGame) {
    row.Show(value);
    if (!value.empty()) FixData(row, knownToTheGame);
}

void AccountInformationView::FixData(AccountInformationRow& row, const std::string& value) {
    const auto& fix = GetScope().Need<AccountSdkUIFacade>().FixDataString;
    if (!fix) return;
    if (const std::string fixed = fix(AccountSdkController::DataType::DeviceId, value); !fixed.empty()) row.Show(fixed);
}

// The player's id or name on the platform by which he signs in. Empty for a guest.
std::string AccountInformationView::IdentityInChannel() const {
    const auto& accounts = GetScope().Need<AccountStateManager>();
    const auto& hub = GetScope().Need<AgentHub>();
    const UniversalSdkType kind = accounts.State.Session.LoginBy;
    const auto& native = accounts.State.User.NativeUserInfo;
    if (kind == UniversalSdkType::Guest) return "";
    if (!native || native->Id.value_or("").empty()) return hub.userInfo.GetThirdPartyUserId().value_or("");
    if (!dynamic_cast<const ShangYouAccountAgent*>(hub.GetAccountAgent(kind))) return *native->Id;
    LogInfo("NativeUserInfo.Name：{}", native->Name.value_or(""));
    return native->Name.value_or("");
}

void AccountInformationView::ShowButtons() {
    const auto& accounts = GetScope().Need<AccountStateManager>();
    BtnContent->SetActive(accounts.HasLoggedIn());
    if (!accounts.HasLoggedIn()) return;
    const bool isOfChannel = GetScope().Need<AgentHub>().GetAccountAgent(accounts.State.Session.LoginBy) != nullptr;
    const AccountActions actions = AccountActions::Of(accounts, isOfChannel);
    ChangeEmailBtn->SetActive(actions.changeEmail);
    ChangePasswordBtn->SetActive(actions.resetPassword);
    ChangePhoneBtn->SetActive(actions.changePhone);
    BindPhoneBtn->SetActive(actions.bindPhone);
    BindAppleBtn->SetActive(actions.bindApple);
    BindGoogleBtn->SetActive(actions.bindGoogle);
    LogOutBtn->SetActive(actions.logOut);
}

void AccountInformationView::ClickChangeEmailBtn() {
    Close();
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::OpenChangeEmailView>();
}

void AccountInformationView::ClickChangePasswordBtn() {
    const Accounts::User& user = GetScope().Need<AccountStateManager>().State.User;
    Close();
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::OpenChangeAccountPasswordView>(
        user.Phone.empty() ? user.Email : user.Phone);
}

void AccountInformationView::ClickChangePhoneBtn() {
    Close();
    GetScope().Need<AccountSdkUIFacade>().OpenChangePhoneView();
}

void AccountInformationView::ClickBindPhoneBtn() {
    Close();
    GetScope().Need<AccountSdkUIFacade>().OpenBindPhoneView();
}

void AccountInformationView::ClickBindAppleBtn() {
    Close();
    GetScope().Need<AccountStateManager>().Events.ClickBindApple();
}

void AccountInformationView::ClickBindGoogleBtn() {
    Close();
    GetScope().Need<AccountStateManager>().Events.ClickBindGoogle();
}

void AccountInformationView::ClickLogOutBtn() {
    LogInfo("ClickLogOutBtn");
    constexpr bool AsksFirst = true;
    GetScope().Need<App>().Get<SignOut>().Logout(WhileAlive(*this, [this] { Close(); }), AsksFirst);
}
