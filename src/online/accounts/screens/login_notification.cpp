#include "online/accounts/screens/login_notification.h"

#include <utility>

#include "engine/base/while_alive.h"

namespace {

std::string LoginDetail(const LoginFailure& failure, const std::string& name) {
    const auto detail = failure.Details.find(name);
    return detail == failure.Details.end() ? "" : detail->second;
}

}  // namespace

LoginNotification::LoginNotification(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _texts(app.Get<Accounts::Localization>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _screens(app.Get<CloudSaveUiUtil>()),
      _log(app.Get<ServicesLog>()) {}

AccountOutcome LoginNotification::ShowUINotification(const LoginGenericResult& result,
                                                     const std::optional<std::string>& account) {
    if (result.IsOk()) {
        const std::string welcome = _texts.Text("cloudsave/login_success");
        _ui.Toast(welcome);
        return {true, welcome};
    }
    const LoginFailure& failure = result.Error();
    if (failure.Error == LoginErrorCode::PlayerHasBeenBanned) {
        ShowNotice("cloudsave/login_error", ReasonOfBan(failure));
        return {false, failure.Description};
    }
    if (failure.Error == LoginErrorCode::AccountDeactivating) {
        OfferReactivation(LoginDetail(failure, "cancelDeactivationToken"));
        return {false, _texts.Text("cloudsave/login_error")};
    }
    if (failure.Error == LoginErrorCode::UserNotExists && account) {
        ShowNotice("cloudsave/I_mul_tip6", _texts.Text("cloudsave/not_fount_account"));
        _screens.OnSetRegisteViewAccountAction(*account);
        return {false, failure.Description};
    }
    return {false, ShowLoginError(failure.Description)};
}

void LoginNotification::TellSignOut(const LoginFailure& reason) {
    const bool hasWindow =
        reason.Error == LoginErrorCode::PlayerHasBeenBanned || reason.Error == LoginErrorCode::AccountDeactivating;
    if (hasWindow) return void(ShowUINotification(reason));
    const bool isUnknown = reason.Error == LoginErrorCode::Unauthenticated;
    constexpr const char* Ended =
        "您已被退出登录：密码可能已在其他设备上修改，账号可能已被注销，或者您已很久没有登录。请重新登录。";
    ShowNotice("cloudsave/msg", isUnknown ? _texts.Text(Ended) : reason.Description);
}

std::string LoginNotification::ShowLoginError(const std::string& why) {
    const std::string text = _texts.Text("cloudsave/login_error") + (why.empty() ? "" : ": " + why);
    _ui.Toast(text);
    return text;
}

void LoginNotification::ShowNotice(std::string_view titleKey, std::string content) {
    _ui.ShowDialogWindow({.owner = _ui.ShowLoadingTransformParent,
                          .title = _texts.Text(titleKey),
                          .content = std::move(content),
                          .option = DialogOption::OnlyAgreeBtn});
}

std::string LoginNotification::ReasonOfBan(const LoginFailure& failure) const {
    if (!failure.Details.contains("reason")) return failure.Description;
    const std::string told = LoginDetail(failure, "localizedDetail");
    return told.empty() ? _texts.Text("player_banned/account_desc_0") : told;
}

void LoginNotification::OfferReactivation(std::string token) {
    _ui.ShowNewDialogWindow({.owner = _ui.ShowLoadingTransformParent,
                             .title = _texts.Text("account/account_deactivating_title"),
                             .content = _texts.Text("account/account_deactivating_content"),
                             .onConfirm = WhileAlive(*this, [this, token] { RevokeDeactivatingAccount(token); }),
                             .confirmText = _texts.Text("account/account_deactivating_reactivate"),
                             .cancelText = _texts.Text("cloudsave/cancel")});
}

// Cancels the deletion of the account, but does not sign in.
Task<> LoginNotification::RevokeDeactivatingAccount(std::string token) {
    _ui.ShowLoading();
    const UserAuthService::CancelDeactivationRequestArgs request{std::move(token)};
    const ApiResult<> reply = co_await _state.Client.UserAuth.CancelDeactivationRequestAsync(request);
    if (!reply.IsOk()) co_return _log.LogError(reply.Error().what());
    _ui.HideLoading();
    _ui.Toast(_texts.Text("account/account_deactivating_reactivated_success"));
}
