#include "online/accounts/password/password_auth_service.h"

#include <exception>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/while_alive.h"
#include "engine/text/regex.h"
#include "online/accounts/password/password_operations.h"
#include "online/platform/kit/frequent_check_util.h"
#include "online/platform/kit/regex_util.h"

namespace {

void SetRulesOfAccountThrottles(FrequentCheckUtil& throttles) {
    using namespace AccountThrottles;
    constexpr FrequentCheckConfig TwiceInFiveSeconds{5, 0.1f, 5000, 2, 6}, OnceAMinute{60, 0, 60'000, 1, 6};
    for (const char* tag : {REGISTETAG, LOGINTAG, CLICKFORGETPASSWORDTAG, VERIFYSMSCODETAG})
        throttles.FreshFreezeTime(tag, TwiceInFiveSeconds);
    throttles.FreshFreezeTime(SENDSMSCODETAG, OnceAMinute);
}

// Unlike Miscs::Trim, also removes rare Unicode spaces, such as the no-break space.
std::string TrimTyped(std::string_view text) {
    if (const auto blanks = Regex(R"(^\s+)").Match(text); !blanks.empty()) text.remove_prefix(blanks[0].size());
    if (const auto blanks = Regex(R"(\s+$)").Match(text); !blanks.empty()) text.remove_suffix(blanks[0].size());
    return std::string(text);
}

UserAuthService::EditUserProfileArgs ProvenChange(UserAuthService::PasswordAuthUpdateInput change, std::string password,
                                                  std::string code) {
    return {std::move(change),
            UserAuthService::DoubleCheckOption{.Password = std::move(password), .VerificationCode = std::move(code)}};
}

}  // namespace

PasswordAuthService::PasswordAuthService(Scope& app)
    : RememberedLogin(app.Find<SdkCache>() ? app.Need<SdkCache>() : app.Need<AccountStateManager>().Core.Cache),
      _state(app.Need<AccountStateManager>()),
      _client(_state.Client.UserAuth),
      _auth(app.Get<UserAuthExtensions>()),
      _signOut(app.Get<SignOut>()),
      _notification(app.Get<LoginNotification>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _screens(app.Get<CloudSaveUiUtil>()),
      _texts(app.Get<Accounts::Localization>()),
      _log(app.Get<ServicesLog>()) {
    SetRulesOfAccountThrottles(app.Get<FrequentCheckUtil>());
}

template <typename Reply>
AccountFlow PasswordAuthService::Conclude(const PasswordOperation& operation, Task<ApiResult<Reply>> call,
                                          std::function<void(const AccountFailure&)> failed) {
    AccountFailure failure;
    std::string why;  // Empty if only the error's number is known.
    try {
        const ApiResult<Reply> reply = co_await std::move(call);
        if (reply.IsOk()) {
            if (operation.logOfSuccess) _log.Log(operation.logOfSuccess);
            co_return AccountOutcome{true, _texts.Text(operation.success)};
        }
        const Errors::ApiException& error = reply.Error();
        if (operation.logOfRefusal) _log.Log(operation.logOfRefusal);
        if (operation.logsRefusal) LogWarning("A password call failed with {}: {}", error.Result.Error, error.what());
        failure.Error.ErrCode = error.Result.Error;
        failure.Error.ErrMsg = error.Result.Msg;
        failure.Exception = std::make_exception_ptr(error);
        why = error.IsRefusal ? error.Result.Errordetails.GetValueOrDefault("localizedDetail", "")
                              : _texts.Text("cloudsave/server_error");
    } catch (const std::exception& error) {
        LogError("A password call failed: {}", error.what());
        failure.Exception = std::current_exception();
    }
    if (failed) failed(failure);
    co_return AccountOutcome{false, why.empty() ? TextOfFailure(operation, failure.Error.ErrCode) : why};
}

std::string PasswordAuthService::TextOfFailure(const PasswordOperation& operation, int error) const {
    for (const PasswordOperation::Refusal& refusal : operation.refusals) {
        if (refusal.text && refusal.error == error) return _texts.Text(refusal.text);
    }
    if (operation.failureSaysAll) return _texts.Text(operation.failure);
    const std::string unknown = _texts.GetErrorCodeLocalization(Err::Unknow_error);
    return operation.failure ? _texts.Text(operation.failure) + _texts.Text("cloudsave/colon") + unknown : unknown;
}

AccountFlow PasswordAuthService::BaseLogin(std::string account, std::string password, bool activeCall) {
    const UniversalSdkType kind = AccountStateManager::MatchAccountTypeByAccount(account);
    const LoginGenericResult result = co_await _auth.LoginByPassword(kind, TrimTyped(account), TrimTyped(password));
    // A later login has replaced this one.
    if (FailedWith(result, LoginErrorCode::Cancelled)) co_return AccountOutcome();

    if (FailedWith(result, LoginErrorCode::Unauthenticated)) ForgetLastLogin();
    if (result.IsOk()) {
        _state.State.View.LastLoginAccount = account;
        if (activeCall) AnnounceLogin(kind);
    } else if (activeCall) {
        const LoginFailure& why = result.Error();
        AccountFailure told{
            {kind, false, int(why.Error), why.Description}, why.Description, why.Details, why.Exception};
        told.Details["account"] = account;
        _state.Events.OnLoginResultAction(told);
    }
    co_return _notification.ShowUINotification(result, account);
}

// Raises LoginResultAction. If the account lacks a required phone number, first offers to bind one.
void PasswordAuthService::AnnounceLogin(UniversalSdkType kind) {
    const std::function<void()> announce = WhileAlive(*this, [this, kind] {
        if (_state.HasLoggedIn()) _state.Events.OnLoginResultAction(AccountSuccessResult{kind});
    });
    const bool lacksPhone = _state.State.Session.LoginBy == UniversalSdkType::Email &&
                            _state.Config.Distro.Profiles.Phone.Required && _state.State.User.Phone.empty();
    if (!lacksPhone) return announce();
    _ui.ShowDialogWindow(
        {.owner = _ui.ShowLoadingTransformParent,
         .title = _texts.Text("cloudsave/I_mul_tip6"),
         .content = _texts.Text("cloudsave/guide_bind"),
         .onConfirm = WhileAlive(*this, [this, announce] { _screens.OnOpenBindPhoneViewAction(announce); }),
         .onCancel = announce});
}

void PasswordAuthService::ForgetLastLogin() {
    if (!RememberedLogin.LastLoginSuccessAccount().empty()) RememberedLogin.SetLastLoginSuccessAccount("");
    if (!RememberedLogin.LastLoginSuccessPassword().empty()) RememberedLogin.SetLastLoginSuccessPassword("");
}

AccountFlow PasswordAuthService::BaseRegister(std::string account, std::string code, std::string password) {
    _log.Log("Regeiste  " + account);
    const UniversalSdkType kind = AccountStateManager::MatchAccountTypeByAccount(account);
    if (!_auth.AccountTypeCheck(kind).IsOk())
        co_return AccountOutcome{false, _texts.Text("cloudsave/config_not_support_registeType")};
    if (kind == UniversalSdkType::Phone) co_return co_await RegisterByPhone(account, code, password);
    if (kind == UniversalSdkType::Email) co_return co_await RegisterByEmail(account, password);
    co_return AccountOutcome();
}

template <typename Reply>
AccountFlow PasswordAuthService::Register(const PasswordOperation& operation, UniversalSdkType kind,
                                          Task<ApiResult<Reply>> call) {
    SetStatusOfRegistration(LoginStatus::Registing);
    return Conclude(operation, std::move(call), [this, kind](AccountFailure failure) {
        failure.Error.SdkType = kind;
        _state.Events.OnSignUpResultAction(failure);
    });
}

// Does nothing while a player is signed in, because a registration never ends a session.
void PasswordAuthService::SetStatusOfRegistration(LoginStatus status) {
    if (!_state.HasLoggedIn()) _state.State.Status = status;
}

AccountFlow PasswordAuthService::RegisterByEmail(std::string email, std::string password) {
    const UserAuthService::RegisterByEmailArgs request{email, std::move(password)};
    AccountOutcome outcome = co_await Register(PasswordOperations::RegisterByEmail, UniversalSdkType::Email,
                                               _client.RegisterByEmailAsync(request));
    if (!outcome.ok) co_return outcome;
    _state.Events.OnSignUpResultAction(AccountSuccessResult{UniversalSdkType::Email, false});
    SetStatusOfRegistration(LoginStatus::UnLogin);
    outcome.message = _texts.Text(PasswordOperations::RegisterByEmail.success, email);
    ShowNotice(_ui.ShowLoadingTransformParent, outcome.message, OpeningWebMail(email));
    co_return outcome;
}

AccountFlow PasswordAuthService::RegisterByPhone(std::string phone, std::string code, std::string password) {
    const UserAuthService::RegisterByPhoneArgs request{std::move(phone), std::move(password), std::move(code)};
    const AccountOutcome outcome = co_await Register(PasswordOperations::RegisterByPhone, UniversalSdkType::Phone,
                                                     _client.RegisterByPhoneAsync(request));
    if (!outcome.ok) co_return outcome;
    _state.Events.OnSignUpResultAction(AccountSuccessResult{UniversalSdkType::Phone, true});
    SetStatusOfRegistration(LoginStatus::RegisteSuccess);
    co_return outcome;
}

AccountFlow PasswordAuthService::SendSmsCode(std::string phoneNumber) {
    _log.Log("SendSMSCode start");
    return Conclude(PasswordOperations::SendSmsCode,
                    _client.SendVerificationCodeAsync({UserAuthService::VerificationKind::Phone, phoneNumber}));
}

AccountFlow PasswordAuthService::SendEmailVerificationCode(std::string email) {
    _log.Log("SendSMSCode start");
    return Conclude(PasswordOperations::SendEmailCode,
                    _client.SendVerificationCodeAsync({UserAuthService::VerificationKind::Email, email}));
}

AccountFlow PasswordAuthService::VerifySmsCode(std::string phone, std::string code) {
    _log.Log("VerifySmsCode " + phone);
    return Conclude(PasswordOperations::VerifyCode, _client.ValidateVerificationCodeAsync({phone, code}));
}

AccountFlow PasswordAuthService::ResetPasswordByEmail(std::string account, std::string newPassword) {
    const UserAuthService::ResetPasswordByEmailArgs request{account, std::move(newPassword)};
    const AccountOutcome outcome =
        co_await Conclude(PasswordOperations::ResetByEmail, _client.ResetPasswordByEmailAsync(request));
    if (outcome.ok) ShowNotice(_ui.ShowLoadingCloudSaveParent, outcome.message, OpeningWebMail(account));
    co_return outcome;
}

AccountFlow PasswordAuthService::ResetPasswordByPhone(std::string account, std::string newPassword,
                                                      std::string smsCode) {
    _log.Log("BaseChangePassword");
    const UserAuthService::ResetPasswordByPhoneArgs request{account, std::move(newPassword), std::move(smsCode)};
    const AccountOutcome outcome =
        co_await Conclude(PasswordOperations::ResetByPhone, _client.ResetPasswordByPhoneAsync(request));
    if (outcome.ok) ShowNotice(_ui.ShowLoadingCloudSaveParent, outcome.message);
    co_return outcome;
}

AccountFlow PasswordAuthService::BaseChangeAccount(std::string newAccount, std::string password, std::string code) {
    _log.Log("BaseChangeAccount");
    switch (AccountStateManager::MatchAccountTypeByAccount(newAccount)) {
        case UniversalSdkType::Phone:
            return UpdateAccount(PasswordOperations::ChangeToPhone,
                                 ProvenChange({.Phone = newAccount}, password, code));
        case UniversalSdkType::Email:
            return UpdateAccount(PasswordOperations::ChangeToEmail,
                                 ProvenChange({.Email = newAccount}, password, code));
        default:
            return UpdateAccount(PasswordOperations::ChangeToNeither, ProvenChange({}, password, code));
    }
}

AccountFlow PasswordAuthService::EmailAccountBindPhone(std::string phone, std::string password, std::string code) {
    _log.Log("EmailAccountBindPhone");
    return UpdateAccount(PasswordOperations::BindPhone, ProvenChange({.Phone = phone}, password, code));
}

AccountFlow PasswordAuthService::UpdateAccount(const PasswordOperation& operation,
                                               UserAuthService::EditUserProfileArgs change) {
    if (!_state.HasLoggedIn()) co_return AccountOutcome{false, _texts.Text("cloudsave/not_login")};
    const AccountOutcome outcome =
        co_await Conclude(operation, _state.Client.UserProfile.UpdatePasswordAuthInfoAsync(change));
    if (outcome.ok)
        ShowNotice(_ui.ShowLoadingCloudSaveParent, outcome.message, WhileAlive(*this, [this] { Logout(); }));
    co_return outcome;
}

void PasswordAuthService::ShowNotice(Ref<Object> parent, std::string text, std::function<void()> onConfirm) {
    _ui.ShowDialogWindow({.owner = parent,
                          .title = _texts.Text("cloudsave/msg"),
                          .content = std::move(text),
                          .onConfirm = std::move(onConfirm),
                          .option = DialogOption::OnlyAgreeBtn});
}

std::function<void()> PasswordAuthService::OpeningWebMail(const std::string& email) {
    return WhileAlive(*this, [this, email] { _ui.OpenUlr(EmailUtil::GetEmailMainUrl(email)); });
}
