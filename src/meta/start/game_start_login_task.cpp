#include "meta/start/game_start_login_task.h"

#include <fmt/format.h>

#include <optional>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/files/preferences.h"
#include "engine/task/main_thread.h"
#include "engine/text/rich_text.h"
#include "engine/ui/text/text_keys.h"
#include "meta/start/start_failure.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/sign_in/session_watch.h"
#include "online/backend/game_client_event.h"
#include "online/backend/pandrel_service.h"
#include "online/platform/kit/log/analytics.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

void GameStartLoginTask::Created() {
    auto& kept = GetScope().Need<Preferences>();
    consent->toggle->onValueChanged.Listen(*this,
                                           [&kept](bool isOn) { kept.SetInt(Consts::AgreePrivacyPolicyKey, isOn); });
}

GameStartTask GameStartLoginTask::Row() {
    return {.key = Key,
            .request = [this] { return SignIn(); },
            .isFinished = [this] { return GetScope().Need<AccountStateManager>().HasLoggedIn(); },
            .atEnd = [this] { OnEnd(); }};
}

// Signs in automatically, or after the player has pressed the button.
Task<RequestOutcome> GameStartLoginTask::SignIn() {
    constexpr float LongestWait = 10;  // Seconds.
    const RequestOutcome SignedIn = {RequestResult::Succeed};
    auto& accounts = GetScope().Need<AccountSdk>();
    if (accounts.StateManager.HasLoggedIn()) co_return SignedIn;  // The player has switched to another account.
    accounts.ShowUiView();
    FillForm();
    const bool hasPassword = IsPasswordKind(accounts.StateManager.Config.GetDefaultGrantTypeKey());
    for (bool goesByItself = !TellSignOut() && HasAgreed();;) {
        ShowForm(!goesByItself);
        if (!goesByItself) co_await _loginAsked.Next();
        ShowForm(false);
        // An automatic sign-in first tries to renew the session.
        const bool onlyRenews = goesByItself && hasPassword && accounts.HasSession();
        if (hasPassword && !onlyRenews) co_await NewsAreRead();
        std::optional<UILoadingScope> loading;  // Not shown while the password window is open.
        if (!hasPassword || onlyRenews) loading.emplace(GetScope(), LongestWait);
        // A named variable, because g++ 12 may destroy a temporary in a co_await expression twice.
        const LoginOptions options{.DisableAutoLoginAfterAutoRenew = onlyRenews};
        const LoginGenericResult result = co_await accounts.Login(options);
        const bool tryAgain = co_await HasTriedAgain();
        if (accounts.StateManager.HasLoggedIn()) co_return SignedIn;
        goesByItself = onlyRenews && FailedWith(result, LoginErrorCode::Unauthenticated);
        if (!goesByItself && !tryAgain && !HasWindowOfItsOwn(result.Error())) co_return ToldAs(result.Error());
    }
}

Task<> GameStartLoginTask::NewsAreRead() {
    constexpr float SecondsBetweenLooks = 0.1f;
    while (GetScope().Need<EUIViewManager>().HasOpenViewOrPanel())
        co_await GetScope().Need<MainThread>().Delay(SecondsBetweenLooks);
}

bool GameStartLoginTask::TellSignOut() {
    const std::optional<LoginFailure> reason = GetScope().Need<SessionWatch>().TakeReason();
    if (reason) GetScope().Need<LoginNotification>().TellSignOut(*reason);
    return reason.has_value();
}

// Whether the player already knows about the failure: he has cancelled, or a window has told him.
bool GameStartLoginTask::HasWindowOfItsOwn(const LoginFailure& failure) {
    return failure.Error == LoginErrorCode::Cancelled || failure.Error == LoginErrorCode::PlayerHasBeenBanned ||
           failure.Error == LoginErrorCode::AccountDeactivating;
}

// Waits while an account window is open and nobody is signed in. False if there was no need to wait.
Task<bool> GameStartLoginTask::HasTriedAgain() {
    constexpr float SecondsBetweenLooks = 0.1f;
    const auto& accounts = GetScope().Need<AccountStateManager>();
    auto& windows = GetScope().Need<AccountSdkUIFacade>();
    bool isOpen = false;
    while (!accounts.HasLoggedIn() && windows.GetAccountisActiveAndEnabled(true)) {
        isOpen = true;
        co_await GetScope().Need<MainThread>().Delay(SecondsBetweenLooks);
    }
    co_return isOpen;
}

RequestOutcome GameStartLoginTask::ToldAs(const LoginFailure& failure) const {
    LogWarning("Not signed in: {} {}", EnumName(failure.Error), failure.Description);
    const auto call = ServiceErrorOf(failure);
    if (failure.Description.empty() || (call && !call->IsRefusal))
        return {.errorInfo = StartFailureText(GetScope(), failure.Exception)};
    return {.errorInfo = failure.Description};
}

void GameStartLoginTask::OnEnd() {
    auto& accounts = GetScope().Need<AccountStateManager>();
    GetScope().Need<Analytics>().SetSuperProperty("#account_id", fmt::format("{}", accounts.State.User.Id));
    accounts.AccountScope().Get<GameClientEvent>().OnLoginSucceed.Raise();
    ShowForm(false);
}

void GameStartLoginTask::Login() {
    if (consent->IsGiven()) return _loginAsked.Raise();
    HintView::ShowHint(GetScope(), "请先阅读隐私政策和用户协议，并勾选已同意按钮");
}

bool GameStartLoginTask::PrivacyPolicyEnabled() const { return GetScope().Need<PrivacyViewManager>().HasReady(); }

bool GameStartLoginTask::HasAgreed() const { return !PrivacyPolicyEnabled() || consent->toggle->IsOn(); }

void GameStartLoginTask::ShowForm(bool show) {
    form->SetActive(show);
    waitingHints->SetActive(!show);
}

void GameStartLoginTask::FillForm() {
    // PrivacyViewManager handles this event first, so the document is already in the new language.
    GetScope().Need<TextKeys>().languageChanged.Listen(*this, [this] { InitPrivacyPolicyText(); });
    consent->GetObject().SetActive(PrivacyPolicyEnabled());
    consent->toggle->SetIsOnWithoutNotify(GetScope().Need<Preferences>().GetInt(Consts::AgreePrivacyPolicyKey) != 0);
    InitPrivacyPolicyText();
}

void GameStartLoginTask::InitPrivacyPolicyText() {
    if (!PrivacyPolicyEnabled()) return;
    const std::optional<AgreementInfo> document = PandrelService::GetSdk(GetScope()).Agreement->GetPrivacyJson();
    if (!document) return;
    const auto& texts = GetScope().Need<Localization>();
    const std::string comma = texts.Translate("、");
    std::string names;
    std::vector<std::string> addresses;
    for (const auto& agreement : document->Agreements) {
        if (!agreement.IsAuthorized) continue;
        const std::string id = fmt::format("link_{}", addresses.size());
        names += (names.empty() ? "" : comma) + Miscs::SetLink(Miscs::EscapeMarkup(agreement.Name), id);
        addresses.push_back(agreement.Url);
    }
    privacyPolicyText->SetText(texts.Translate("我已详细阅读并同意") + names);
    links->SetLinks(std::move(addresses), true);
}
