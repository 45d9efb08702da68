#include "online/accounts/clients/account_clients.h"

#include <utility>

namespace UserAuthService {
namespace {

CallPolicy UserProfilePolicy() {
    CallPolicy policy{.package = "Pandrel.Services.UserAuthService",
                      .responseLog = "[UserAuthClient] received response: "};
    policy.dialect.longsAsText = true;
    return policy;
}

CallPolicy UserAuthPolicy() {
    CallPolicy policy = UserProfilePolicy();
    policy.offlineError = int(LoginErrorKind::NetworkUnavailable);
    policy.offlineMessage = "Network unavailable";
    return policy;
}

}  // namespace

UserAuthClient::UserAuthClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http, UserAuthPolicy()) {}

Task<ApiResult<LoginReply>> UserAuthClient::LoginAsync(const LoginArgs& body, std::stop_token stop) const {
    return Call(Login, body, stop);
}

Task<ApiResult<LoginReply>> UserAuthClient::RegisterByPhoneAsync(const RegisterByPhoneArgs& body,
                                                                 std::stop_token stop) const {
    return Call(RegisterByPhone, body, stop);
}

Task<ApiResult<>> UserAuthClient::RegisterByEmailAsync(const RegisterByEmailArgs& body, std::stop_token stop) const {
    return Call(RegisterByEmail, body, stop);
}

Task<ApiResult<>> UserAuthClient::SendVerificationCodeAsync(const SendVerificationCodeArgs& body,
                                                            std::stop_token stop) const {
    return Call(SendVerificationCode, body, stop);
}

Task<ApiResult<>> UserAuthClient::ValidateVerificationCodeAsync(const VerifyCodeArgs& body,
                                                                std::stop_token stop) const {
    return Call(ValidateVerificationCode, body, stop);
}

Task<ApiResult<>> UserAuthClient::ResetPasswordByEmailAsync(const ResetPasswordByEmailArgs& body,
                                                            std::stop_token stop) const {
    return Call(ResetPasswordByEmail, body, stop);
}

Task<ApiResult<>> UserAuthClient::ResetPasswordByPhoneAsync(const ResetPasswordByPhoneArgs& body,
                                                            std::stop_token stop) const {
    return Call(ResetPasswordByPhone, body, stop);
}

Task<ApiResult<LoginReply>> UserAuthClient::PasswordAsync(const PasswordLogin& body, std::stop_token stop) const {
    return Call(Password, body, stop);
}

Task<ApiResult<LoginReply>> UserAuthClient::GooglePlayLoginAsync(const GooglePlayLoginArgs& body,
                                                                 std::stop_token stop) const {
    return Call(GooglePlayLogin, body, stop);
}

Task<ApiResult<LoginReply>> UserAuthClient::GooglePlayAsync(const GooglePlayLoginArgs& body,
                                                            std::stop_token stop) const {
    return Call(GooglePlay, body, stop);
}

Task<ApiResult<>> UserAuthClient::CancelDeactivationRequestAsync(const CancelDeactivationRequestArgs& body,
                                                                 std::stop_token stop) const {
    return Call(CancelDeactivationRequest, body, stop);
}

UserProfileClient::UserProfileClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http, UserProfilePolicy()) {}

Task<ApiResult<LogoutReply>> UserProfileClient::LogoutAsync(std::stop_token stop) const { return Call(Logout, stop); }

Task<ApiResult<LoginReply>> UserProfileClient::GetUserProfileAsync(const GetUserProfileWhereInput& body,
                                                                   std::stop_token stop) const {
    return Call(GetUserProfile, body, stop);
}

Task<ApiResult<LoginReply>> UserProfileClient::UpdatePasswordAuthInfoAsync(const EditUserProfileArgs& body,
                                                                           std::stop_token stop) const {
    return Call(UpdatePasswordAuthInfo, body, stop);
}

Task<ApiResult<InspectResult>> UserProfileClient::InspectAsync(const InspectArgs& body, std::stop_token stop) const {
    return Call(Inspect, body, stop);
}

Task<ApiResult<UserProfile>> UserProfileClient::BindAsync(const BindArgs& body, std::stop_token stop) const {
    return Call(Bind, body, stop);
}

Task<ApiResult<InspectResult>> UserProfileClient::InspectWithGooglePlayAsync(const GooglePlayLoginArgs& body,
                                                                             std::stop_token stop) const {
    return Call(InspectWithGooglePlay, body, stop);
}

Task<ApiResult<InspectResult>> UserProfileClient::InspectWithAppleIdAsync(const AppleLogin& body,
                                                                          std::stop_token stop) const {
    return Call(InspectWithAppleId, body, stop);
}

Task<ApiResult<GooglePlayProfile>> UserProfileClient::BindingWithGooglePlayAsync(const GooglePlayLoginArgs& body,
                                                                                 std::stop_token stop) const {
    return Call(BindingWithGooglePlay, body, stop);
}

Task<ApiResult<AppleProfile>> UserProfileClient::BindingWithAppleIdAsync(const AppleLogin& body,
                                                                         std::stop_token stop) const {
    return Call(BindingWithAppleId, body, stop);
}

}  // namespace UserAuthService
