#pragma once

// How to report the result of a password account's request. Texts for the player are given by their keys.
struct PasswordOperation {
    struct Refusal {
        int error = 0;
        const char* text = nullptr;
    };

    const char* success = nullptr;
    Refusal refusals[3] = {};       // The service's errors that have a text of their own.
    const char* failure = nullptr;  // The text for all other errors, followed by ": Unknown error". May be null.
    bool failureSaysAll = false;    // Leaves out "Unknown error".
    bool logsRefusal = true;
    const char* logOfSuccess = nullptr;
    const char* logOfRefusal = nullptr;
};

namespace PasswordOperations {

inline constexpr PasswordOperation RegisterByEmail{
    .success = "cloudsave/confirm_email_registe",
    .refusals = {{1, "cloudsave/email_registed"}, {3, "cloudsave/server_error"}},
    .failure = "cloudsave/reg_fail"};

inline constexpr PasswordOperation RegisterByPhone{.success = "cloudsave/reg_success",
                                                   .refusals = {{1, "cloudsave/email_registed"},
                                                                {2, "cloudsave/verify_sms_fail_retry"},
                                                                {3, "cloudsave/server_error"}},
                                                   .failure = "cloudsave/reg_fail",
                                                   .logOfSuccess = "Regeiste result true"};

inline constexpr PasswordOperation SendSmsCode{.success = "cloudsave/send_sms_succes",
                                               .logOfSuccess = "SendSMSCode end true"};

inline constexpr PasswordOperation SendEmailCode{.success = "cloudsave/send_sms_succes",
                                                 .logOfSuccess = "SendEmailVerificationCode end true"};

inline constexpr PasswordOperation VerifyCode{
    .success = "cloudsave/verify_sms_success", .failure = "cloudsave/verify_sms_fail_retry", .failureSaysAll = true};

inline constexpr PasswordOperation ResetByEmail{
    .success = "cloudsave/email_sent",
    .refusals = {{1, "cloudsave/account_not_registe_try_after_registe"}, {2, "cloudsave/email_sent_fail_unreachable"}},
    .failure = "cloudsave/change_password_fail"};

inline constexpr PasswordOperation ResetByPhone{.success = "cloudsave/change_password_success",
                                                .refusals = {{1, "cloudsave/account_not_registe_try_after_registe"},
                                                             {2, "cloudsave/phone_account_change_password_fail"},
                                                             {3, "cloudsave/change_password_fail_smsCode_invalid"}},
                                                .failure = "cloudsave/change_password_fail",
                                                .logOfSuccess = "BaseChangePassword result true",
                                                .logOfRefusal = "BaseChangePassword result false"};

constexpr PasswordOperation ChangeAccount(const char* whenTaken) {
    return {.success = "cloudsave/change_account_success",
            .refusals = {{4, "cloudsave/verify_sms_fail_retry"}, {5, "Err/Passwd_err"}, {8, whenTaken}},
            .failure = "cloudsave/change_account_fail",
            .logsRefusal = false};
}
inline constexpr PasswordOperation ChangeToPhone = ChangeAccount("cloudsave/phone_already_in_use");
inline constexpr PasswordOperation ChangeToEmail = ChangeAccount("cloudsave/email_already_in_use");
inline constexpr PasswordOperation ChangeToNeither = ChangeAccount("");

inline constexpr PasswordOperation BindPhone{
    .success = "cloudsave/bind_phone_success",
    .refusals = {{4, "cloudsave/verify_sms_fail_retry"}, {5, "Err/Passwd_err"}, {8, "cloudsave/phone_already_in_use"}},
    .failure = "cloudsave/bind_phone_fail",
    .logsRefusal = false,
    .logOfSuccess = "EmailAccountBindPhone result true",
    .logOfRefusal = "EmailAccountBindPhone result false"};

}  // namespace PasswordOperations
