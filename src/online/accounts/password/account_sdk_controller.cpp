#include "online/accounts/password/account_sdk_controller.h"

#include <memory>
#include <stdexcept>

#include "engine/random/random.h"
#include "engine/text/regex.h"
#include "engine/text/unicode.h"
#include "online/accounts/password/password_rules.h"
#include "online/platform/kit/frequent_check_util.h"
#include "online/platform/kit/regex_util.h"

namespace {

// The loading window closes after this time at the latest.
constexpr float SecondsOfAPasswordCall = 15, SecondsOfAPasswordReset = 10;

AccountFailure RefusedInput(UniversalSdkType kind, std::string reason) {
    return {.Error = {.SdkType = kind, .ErrMsg = std::move(reason)}};
}

AccountFailure RefusedInput(std::string_view account, std::string reason) {
    return RefusedInput(AccountStateManager::MatchAccountTypeByAccount(account), std::move(reason));
}

const char* WhichInputIsInvalid(bool accountIsValid, bool passwordIsValid) {
    if (accountIsValid) return "InvalidPassword";
    return passwordIsValid ? "InvalidAccount" : "InvalidAccount&Password";
}

}  // namespace

AccountSdkController::AccountSdkController(Scope& app)
    : _agent(app.Get<PasswordAuthService>()),
      _state(app.Need<AccountStateManager>()),
      _signOut(app.Get<SignOut>()),
      _throttles(app.Get<FrequentCheckUtil>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _screens(app.Get<CloudSaveUiUtil>()),
      _texts(app.Get<Accounts::Localization>()),
      _random(app.Get<Random>()),
      _log(app.Get<ServicesLog>()) {}

std::pair<bool, Distribution::LoginType> AccountSdkController::CheckAccountValid(std::string_view text,
                                                                                 std::string& message) const {
    if (RegexUtil::IsPhoneNumber(text)) return {true, Distribution::LoginType::Phone};
    if (RegexUtil::IsEmail(text)) return {true, Distribution::LoginType::Email};
    message = _texts.Text("cloudsave/account_invalid");
    return {false, Distribution::LoginType::Unknown};
}

bool AccountSdkController::CheckLoginPasswordValid(std::string_view text, std::string& message) const {
    const auto refuse = [&](std::string_view key) {
        message = _texts.Text(key);
        return false;
    };
    if (!Regex(R"(\S)").IsMatch(text)) return refuse("cloudsave/password_cannot_contain_blank");
    if (ToUtf16(text).size() < 6) return refuse("cloudsave/pass_short");
    return !Accounts::IsTooLongForAPassword(text) || refuse("cloudsave/pass_long");
}

// Signing in

AccountFlow AccountSdkController::EmailOrPhoneLogin(std::string account, std::string password) {
    std::string message;
    const bool accountIsValid = CheckAccountValid(account, message).first;
    const bool passwordIsValid = CheckLoginPasswordValid(password, message);
    if (accountIsValid && passwordIsValid) co_return co_await BaseLogin(account, password, true);
    _state.Events.OnLoginResultAction(RefusedInput(account, WhichInputIsInvalid(accountIsValid, passwordIsValid)));
    co_return Tell({false, message});
}

AccountFlow AccountSdkController::DefaultLogin() {
    const std::string account = _agent.RememberedLogin.LastLoginSuccessAccount();
    const std::string password = _agent.RememberedLogin.LastLoginSuccessPassword();
    _log.Log("DefaultLogin " + account);
    if (account.empty() || password.empty()) return Refuse("cloudsave/no_cache_data");
    return Tell(BaseLogin(account, password, true));
}

AccountFlow AccountSdkController::BaseLogin(std::string account, std::string password, bool activeCall) {
    if (TapsTooOften(AccountThrottles::LOGINTAG, _ui.ShowLoadingTransformParent)) {
        _state.Events.OnLoginResultAction(RefusedInput(account, "FrequentClick"));
        co_return Refusal("cloudsave/operate_too_ofen");
    }
    _ui.ShowLoading(SecondsOfAPasswordCall);
    const AccountOutcome outcome = co_await _agent.BaseLogin(account, password, activeCall);
    _ui.HideLoading();
    co_return outcome;
}

// Registering

AccountFlow AccountSdkController::CommonRegiste(std::string account, std::string code, std::string password,
                                                std::string confirmPassword) {
    if (RegexUtil::IsEmail(account)) return EmailRegiste(account, code, password, confirmPassword);
    if (RegexUtil::IsPhoneNumber(account)) return PhoneRegiste(account, code, password, confirmPassword);
    return ChannelUidRegiste();
}

AccountFlow AccountSdkController::EmailRegiste(std::string email, std::string code, std::string password,
                                               std::string confirmPassword) {
    std::string message = _texts.Text("cloudsave/email_format_invalid");
    const bool isEmail = RegexUtil::IsEmail(email);
    if (isEmail && ValidatePassword(password, message))
        co_return co_await Tell(BaseRegeiste(email, code, password, confirmPassword));

    AccountFailure failure = RefusedInput(UniversalSdkType::Email, isEmail ? "InvalidPassword" : "InvalidEmail");
    failure.Details["account"] = email;
    _state.Events.OnSignUpResultAction(failure);
    co_return Tell({false, message});
}

AccountFlow AccountSdkController::PhoneRegiste(std::string phoneNumber, std::string code, std::string password,
                                               std::string confirmPassword) {
    std::string ofAccount, ofPassword;
    const bool accountIsValid = CheckAccountValid(phoneNumber, ofAccount).first;
    const bool passwordIsValid = ValidatePassword(password, ofPassword);
    if (!accountIsValid || !passwordIsValid) {
        _state.Events.OnSignUpResultAction(
            RefusedInput(UniversalSdkType::Phone, WhichInputIsInvalid(accountIsValid, passwordIsValid)));
        co_return Tell({false, passwordIsValid ? ofAccount : ofPassword});
    }
    if (!RegexUtil::IsPhoneNumber(phoneNumber)) co_return co_await Refuse("cloudsave/phone_format_invalid");
    co_return co_await Tell(BaseRegeiste(phoneNumber, code, password, confirmPassword));
}

AccountFlow AccountSdkController::ChannelUidRegiste() {
    throw std::logic_error("registering by a channel's user id is not implemented");
    co_return AccountOutcome();
}

AccountFlow AccountSdkController::BaseRegeiste(std::string account, std::string code, std::string password,
                                               std::string confirmPassword) {
    if (PasswordsDiffer(password, confirmPassword)) {
        _state.Events.OnSignUpResultAction(RefusedInput(account, "PasswordDifferent"));
        co_return Refusal("cloudsave/different_password");
    }
    if (TapsTooOften(AccountThrottles::REGISTETAG, _ui.ShowLoadingTransformParent)) {
        _state.Events.OnSignUpResultAction(RefusedInput(account, "FrequentClick"));
        co_return Refusal("cloudsave/operate_too_ofen");
    }
    _ui.ShowLoading(SecondsOfAPasswordCall);
    const AccountOutcome outcome = co_await _agent.BaseRegister(account, code, password);
    _ui.HideLoading();
    co_return outcome;
}

// Verification codes

AccountFlow AccountSdkController::SendSmsCode(std::string phoneNumber) {
    if (!RegexUtil::IsPhoneNumber(phoneNumber)) co_return co_await Refuse("cloudsave/phone_format_invalid");
    const bool confirmed = co_await AskToConfirmNumber(phoneNumber);
    if (!confirmed) co_return co_await Refuse("cloudsave/user_cancel");
    try {
        co_return co_await Tell(SendCode(UserAuthService::VerificationKind::Phone, phoneNumber));
    } catch (const std::exception& error) {
        _log.LogError(error.what());
    }
    co_return co_await Refuse("cloudsave/server_error");
}

// True if the player confirms. A dialog that closes without an answer means no.
Task<bool> AccountSdkController::AskToConfirmNumber(std::string phoneNumber) {
    const auto tapped = std::make_shared<Event<bool>>();
    const Task<bool> answer = tapped->Next();
    _ui.ShowNewDialogWindow({.owner = _ui.ShowLoadingCloudSaveParent,
                             .title = _texts.Text("cloudsave/confirm_phone_number"),
                             .content = _texts.Text("cloudsave/goto_send_smdcode", phoneNumber),
                             .onConfirm = [tapped] { tapped->Raise(true); },
                             .onCancel = [tapped] { tapped->Raise(false); },
                             .confirmText = _texts.Text("cloudsave/confirm"),
                             .cancelText = _texts.Text("cloudsave/cancel")});
    co_return co_await answer;
}

AccountFlow AccountSdkController::SendEmailCode(std::string email) {
    if (!RegexUtil::IsEmail(email)) return Refuse("Err/Email_format_err");
    return Tell(SendCode(UserAuthService::VerificationKind::Email, email));
}

AccountFlow AccountSdkController::SendCode(UserAuthService::VerificationKind kind, std::string recipient) {
    const Ref<Object> parent = _ui.ShowLoadingCloudSaveParent;
    if (_throttles.CheckFrequent(AccountThrottles::SENDSMSCODETAG).tooOften) {
        _ui.ShowLoadingWindow({parent, _random.Float(1, 2)});  // Shown briefly, not until the next code is allowed.
        co_return Refusal("cloudsave/operate_too_ofen");
    }
    _ui.ShowLoadingWindow({parent, SecondsOfAPasswordCall});
    const bool byEmail = kind == UserAuthService::VerificationKind::Email;
    const AccountFlow sending = byEmail ? _agent.SendEmailVerificationCode(recipient) : _agent.SendSmsCode(recipient);
    const AccountOutcome outcome = co_await sending;
    if (outcome.ok) _ui.SetWaitSmsText(_throttles.GetFreezeTime(AccountThrottles::SENDSMSCODETAG));
    if (outcome.ok && byEmail) _ui.Toast(_texts.Text("cloudsave/email_sent"));
    _ui.HideLoadingWindow(parent);
    co_return outcome;
}

AccountFlow AccountSdkController::VerifySmsCode(std::string phoneNumber, std::string smsCode) {
    if (!RegexUtil::IsPhoneNumber(phoneNumber)) return Refuse("cloudsave/phone_format_invalid");
    if (!RegexUtil::IsSixNumber(smsCode)) return Refuse("cloudsave/input_six_number_smscode");
    if (TapsTooOften(AccountThrottles::VERIFYSMSCODETAG, _ui.ShowLoadingCloudSaveParent))
        return Refuse("cloudsave/operate_too_ofen");
    return Tell(_agent.VerifySmsCode(phoneNumber, smsCode));
}

// Changing the password

AccountFlow AccountSdkController::CommonChangePassword(std::string account, std::string newPassword,
                                                       std::string confirmPassword, std::string smsCode) {
    if (RegexUtil::IsEmail(account) && _state.AcceptLoginType(UniversalSdkType::Email))
        return EmailChangePassword(account, newPassword, confirmPassword);
    if (RegexUtil::IsPhoneNumber(account) && _state.AcceptLoginType(UniversalSdkType::Phone))
        return PhoneChangePassword(account, newPassword, confirmPassword, smsCode);
    return Refuse("cloudsave/account_invalid");
}

AccountFlow AccountSdkController::EmailChangePassword(std::string account, std::string newPassword,
                                                      std::string confirmPassword) {
    if (!RegexUtil::IsEmail(account)) return Refuse("cloudsave/email_format_invalid");
    return Tell(ResetPassword(account, newPassword, confirmPassword, ""));
}

AccountFlow AccountSdkController::PhoneChangePassword(std::string account, std::string newPassword,
                                                      std::string confirmPassword, std::string smsCode) {
    if (!RegexUtil::IsPhoneNumber(account)) return Refuse("cloudsave/phone_format_invalid");
    if (!RegexUtil::IsSixNumber(smsCode)) return Refuse("cloudsave/input_six_number_smscode");
    return Tell(ResetPassword(account, newPassword, confirmPassword, smsCode));
}

AccountFlow AccountSdkController::ResetPassword(std::string account, std::string newPassword,
                                                std::string confirmPassword, std::string smsCode) {
    if (PasswordsDiffer(newPassword, confirmPassword)) co_return Refusal("cloudsave/different_password");
    if (std::string message; !ValidatePassword(newPassword, message)) co_return AccountOutcome{false, message};
    co_return co_await BaseChangePassword(account, newPassword, smsCode);
}

AccountFlow AccountSdkController::BaseChangePassword(std::string account, std::string newPassword,
                                                     std::string smsCode) {
    if (TapsTooOften(AccountThrottles::CLICKFORGETPASSWORDTAG, _ui.ShowLoadingCloudSaveParent))
        co_return Refusal("cloudsave/operate_too_ofen");
    _ui.ShowLoading(SecondsOfAPasswordReset);
    AccountOutcome outcome;
    const UniversalSdkType kind = AccountStateManager::MatchAccountTypeByAccount(account);
    if (kind == UniversalSdkType::Phone) outcome = co_await _agent.ResetPasswordByPhone(account, newPassword, smsCode);
    if (kind == UniversalSdkType::Email) outcome = co_await _agent.ResetPasswordByEmail(account, newPassword);
    _ui.HideLoading();
    co_return outcome;
}

// Changing the phone number or the e-mail address

AccountFlow AccountSdkController::CommonChangeAccount(std::string newAccount, std::string password, std::string code) {
    if (!_state.HasLoggedIn()) return Refuse("cloudsave/not_login");
    const SdkLoginView::LoginPlane plane = _state.State.View.LoginPlaneType;
    if (plane == SdkLoginView::LoginPlane::PhoneOrEmail) return PhoneChangeAccount(newAccount, password, code);
    if (plane == SdkLoginView::LoginPlane::EmailOnly) return EmailChangeAccount(newAccount, password, code);
    return Refuse("cloudsave/uid_account_cannot_change_account");
}

AccountFlow AccountSdkController::EmailChangeAccount(std::string newAccount, std::string password, std::string code) {
    if (!RegexUtil::IsEmail(newAccount) || newAccount == _state.State.User.Email)
        return Refuse("cloudsave/email_already_in_use");
    return ChangeAccount(newAccount, password, code);
}

AccountFlow AccountSdkController::PhoneChangeAccount(std::string newAccount, std::string password, std::string code) {
    if (!RegexUtil::IsPhoneNumber(newAccount)) return Refuse("cloudsave/phone_format_invalid");
    if (newAccount == _state.State.User.Phone) return Refuse("cloudsave/change_phonenumber_different");
    return ChangeAccount(newAccount, password, code);
}

AccountFlow AccountSdkController::ChangeAccount(std::string newAccount, std::string password, std::string code) {
    if (!RegexUtil::IsSixNumber(code)) return Refuse("cloudsave/input_six_number_smscode");
    if (password.empty()) return Refuse("Err/Passwd_format_err");
    return Tell(BaseChangeAccount(newAccount, password, code));
}

AccountFlow AccountSdkController::EmailAccountBindPhone(std::string phone, std::string password, std::string code) {
    if (!RegexUtil::IsPhoneNumber(phone)) return Refuse("cloudsave/phone_format_invalid");
    return Tell(_agent.EmailAccountBindPhone(phone, password, code));
}

AccountFlow AccountSdkController::UnbindMac() {
    _ui.ShowLoadingWindow({_ui.ShowLoadingCloudSaveParent, SecondsOfAPasswordCall});
    _ui.HideLoadingWindow(_ui.ShowLoadingCloudSaveParent);
    co_return Tell(AccountOutcome());
}

// Shared by several flows

AccountFlow AccountSdkController::Refuse(std::string_view key) { co_return Tell(Refusal(key)); }

AccountOutcome AccountSdkController::Tell(AccountOutcome outcome) {
    _ui.Toast(outcome.message);
    return outcome;
}

AccountFlow AccountSdkController::Tell(AccountFlow flow) { co_return Tell(co_await std::move(flow)); }

bool AccountSdkController::ValidatePassword(std::string_view password, std::string& message) const {
    return Accounts::ValidatePassword(_texts, _state.Config.Distro.AdditionalRules, password, message);
}

bool AccountSdkController::PasswordsDiffer(std::string_view password, std::string_view confirmPassword) {
    if (password != confirmPassword) _screens.OnPasswordDiffAction();
    return password != confirmPassword;
}

bool AccountSdkController::TapsTooOften(const char* tag, Ref<Object> parent) {
    const FrequentCheckUtil::Verdict verdict = _throttles.CheckFrequent(tag);
    if (verdict.tooOften) _ui.ShowLoadingWindow({parent, verdict.freezeSeconds});
    return verdict.tooOften;
}
