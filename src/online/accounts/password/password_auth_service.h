#pragma once

#include <functional>
#include <string>

#include "online/accounts/session/user_auth_extensions.h"
#include "online/accounts/sign_in/sign_out.h"

struct PasswordOperation;

using AccountFlow = Task<AccountOutcome>;

// The tags under which FrequentCheckUtil counts taps on the accounts' screens.
namespace AccountThrottles {
inline constexpr const char* LOGINTAG = "LoginTag";
inline constexpr const char* REGISTETAG = "RegisteTag";
inline constexpr const char* CLICKFORGETPASSWORDTAG = "ClickForgetPasswordTag";
inline constexpr const char* SENDSMSCODETAG = "SendSmsCodeTag";  // Also for codes by e-mail.
inline constexpr const char* VERIFYSMSCODETAG = "VerifySMSCodeTag";
}  // namespace AccountThrottles

// Calls the service for password accounts. The message of an outcome is a text for the player.
class PasswordAuthService : public Owner {
public:
    explicit PasswordAuthService(Scope& app);  // Sets the limits for the tags in AccountThrottles.

    // Raises LoginResultAction only if `activeCall` is true.
    AccountFlow BaseLogin(std::string account, std::string password, bool activeCall);
    AccountOutcome Logout() { return _signOut.LogoutAtOnce(); }

    // Registering does not sign the player in.
    // An e-mail account exists only after the player has confirmed his password on the page that his mail links to.
    AccountFlow BaseRegister(std::string account, std::string code, std::string password);
    AccountFlow RegisterByEmail(std::string email, std::string password);
    AccountFlow RegisterByPhone(std::string phone, std::string code, std::string password);

    AccountFlow SendSmsCode(std::string phoneNumber);
    AccountFlow SendEmailVerificationCode(std::string email);
    AccountFlow VerifySmsCode(std::string phone, std::string code);  // The code can be used again afterwards.

    AccountFlow ResetPasswordByEmail(std::string account, std::string newPassword);
    AccountFlow ResetPasswordByPhone(std::string account, std::string newPassword, std::string smsCode);

    // `password` is the current one, and `code` was sent to the new number or address.
    // After a success, the player is signed out as soon as he has confirmed a notice.
    AccountFlow BaseChangeAccount(std::string newAccount, std::string password, std::string code);
    AccountFlow EmailAccountBindPhone(std::string phone, std::string password, std::string code);

    SdkCache& RememberedLogin;

private:
    // Waits for the call and returns its outcome. After a failure, `failed` is called first.
    template <typename Reply>
    AccountFlow Conclude(const PasswordOperation& operation, Task<ApiResult<Reply>> call,
                         std::function<void(const AccountFailure&)> failed = {});
    std::string TextOfFailure(const PasswordOperation& operation, int error) const;

    void AnnounceLogin(UniversalSdkType kind);
    void ForgetLastLogin();

    template <typename Reply>
    AccountFlow Register(const PasswordOperation& operation, UniversalSdkType kind, Task<ApiResult<Reply>> call);
    void SetStatusOfRegistration(LoginStatus status);

    AccountFlow UpdateAccount(const PasswordOperation& operation, UserAuthService::EditUserProfileArgs change);

    void ShowNotice(Ref<Object> parent, std::string text, std::function<void()> onConfirm = {});
    std::function<void()> OpeningWebMail(const std::string& email);

    AccountStateManager& _state;
    const UserAuthService::UserAuthClient& _client;
    UserAuthExtensions& _auth;
    SignOut& _signOut;
    LoginNotification& _notification;
    Accounts::CommonUiUtil& _ui;
    CloudSaveUiUtil& _screens;
    const Accounts::Localization& _texts;
    LogHelper& _log;
};
