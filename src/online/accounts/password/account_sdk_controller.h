#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "online/accounts/password/password_auth_service.h"

class FrequentCheckUtil;
class Random;

// The actions of the buttons on the accounts' screens. Create it after AccountSdk::Bootstrap.
class AccountSdkController : public Owner {
public:
    // The first argument of AccountSdkUIFacade::FixDataString.
    enum class DataType { Email, Phone, DeviceId, UUID, CloudSaveIdentify };

    explicit AccountSdkController(Scope& app);

    // Both set `message` only if the text is invalid.
    std::pair<bool, Distribution::LoginType> CheckAccountValid(std::string_view text, std::string& message) const;
    bool CheckLoginPasswordValid(std::string_view text, std::string& message) const;

    AccountFlow EmailOrPhoneLogin(std::string account, std::string password);
    AccountFlow DefaultLogin();  // Uses the remembered password. Needs a subclass of SdkCache that stores one.
    AccountFlow BaseLogin(std::string account, std::string password, bool activeCall);
    AccountOutcome LogoutAll() { return _signOut.LogoutAll(); }
    void ExternalLogout() { _signOut.ExternalLogout(); }

    AccountFlow CommonRegiste(std::string account, std::string code, std::string password, std::string confirmPassword);
    AccountFlow EmailRegiste(std::string email, std::string code, std::string password, std::string confirmPassword);
    AccountFlow PhoneRegiste(std::string phoneNumber, std::string code, std::string password,
                             std::string confirmPassword);
    AccountFlow ChannelUidRegiste();  // Not implemented: always throws std::logic_error.
    AccountFlow BaseRegeiste(std::string account, std::string code, std::string password, std::string confirmPassword);

    AccountFlow SendSmsCode(std::string phoneNumber);  // First asks the player to confirm the number.
    AccountFlow SendEmailCode(std::string email);
    AccountFlow VerifySmsCode(std::string phoneNumber, std::string smsCode);

    AccountFlow CommonChangePassword(std::string account, std::string newPassword, std::string confirmPassword,
                                     std::string smsCode);
    AccountFlow EmailChangePassword(std::string account, std::string newPassword, std::string confirmPassword);
    AccountFlow PhoneChangePassword(std::string account, std::string newPassword, std::string confirmPassword,
                                    std::string smsCode);
    AccountFlow BaseChangePassword(std::string account, std::string newPassword, std::string smsCode);

    AccountFlow CommonChangeAccount(std::string newAccount, std::string password, std::string code);
    AccountFlow EmailChangeAccount(std::string newAccount, std::string password, std::string code);
    AccountFlow PhoneChangeAccount(std::string newAccount, std::string password, std::string code);
    AccountFlow BaseChangeAccount(std::string newAccount, std::string password, std::string code) {
        return _agent.BaseChangeAccount(std::move(newAccount), std::move(password), std::move(code));
    }
    AccountFlow EmailAccountBindPhone(std::string phone, std::string password, std::string code);
    AccountFlow UnbindMac();  // Always fails, without a message: no service binds devices.

private:
    AccountOutcome Refusal(std::string_view key) const { return {false, _texts.Text(key)}; }
    AccountFlow Refuse(std::string_view key);
    AccountOutcome Tell(AccountOutcome outcome);
    AccountFlow Tell(AccountFlow flow);

    bool ValidatePassword(std::string_view password, std::string& message) const;
    bool PasswordsDiffer(std::string_view password, std::string_view confirmPassword);

    // Counts the tap. If there were too many, returns true and shows the loading window.
    bool TapsTooOften(const char* tag, Ref<Object> parent);

    Task<bool> AskToConfirmNumber(std::string phoneNumber);
    AccountFlow SendCode(UserAuthService::VerificationKind kind, std::string recipient);
    AccountFlow ResetPassword(std::string account, std::string newPassword, std::string confirmPassword,
                              std::string smsCode);
    AccountFlow ChangeAccount(std::string newAccount, std::string password, std::string code);

    PasswordAuthService& _agent;
    AccountStateManager& _state;
    SignOut& _signOut;
    FrequentCheckUtil& _throttles;
    Accounts::CommonUiUtil& _ui;
    CloudSaveUiUtil& _screens;
    const Accounts::Localization& _texts;
    Random& _random;
    LogHelper& _log;
};
