#include "meta/windows/accounts/account_login_view.h"

#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "meta/windows/accounts/account_term.h"
#include "online/accounts/session/account_state_manager.h"

namespace {

// Returns the text key of the hint in the account field. Null keeps the template's hint.
const char* HintOfAccountField(const AccountStateManager& accounts) {
    const bool byPhone = accounts.AcceptRegisterType(UniversalSdkType::Phone);
    const bool byEmail = accounts.AcceptRegisterType(UniversalSdkType::Email);
    if (byPhone && byEmail) return "cloudsave/cell_number_or_email";
    return byPhone ? "cloudsave/cell_number" : byEmail ? "cloudsave/email" : nullptr;
}

}  // namespace

void AccountLoginView::OnAwake() {
    PasswordLoginView::OnAwake();
    const auto* accounts = GetScope().Find<AccountStateManager>();
    if (!accounts) return;
    icon->SetSprite(accounts->AcceptLoginType(UniversalSdkType::Email) ? "players" : "phone");
    if (const char* hint = HintOfAccountField(*accounts)) account->GetObject().GetWithin<AccountTerm>()->SetTerm(hint);
}

void AccountLoginView::ClickGotoPhoneRegisteViewBtn() {
    auto& facade = GetScope().Need<AccountSdkUIFacade>();
    if (facade.IsRegistrationOff()) return;
    facade.typedAccount = account->Text();
    Close();
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::OpenPhoneRegisteView>();
}

void AccountLoginView::ClickExitBtn() { GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::CloseLoginView>(); }
