#pragma once

#include <stop_token>
#include <string>

#include "online/accounts/clients/user_profile_messages.h"
#include "online/services/service_client.h"

namespace UserAuthService {

// Before a player is signed in. Without a network its calls fail as though the service had said NetworkUnavailable.
struct UserAuthClient : ServiceClient {
    UserAuthClient(std::string baseUrl, HttpClient& http);

    Task<ApiResult<LoginReply>> LoginAsync(const LoginArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<LoginReply>> RegisterByPhoneAsync(const RegisterByPhoneArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<>> RegisterByEmailAsync(const RegisterByEmailArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<>> SendVerificationCodeAsync(const SendVerificationCodeArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<>> ValidateVerificationCodeAsync(const VerifyCodeArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<>> ResetPasswordByEmailAsync(const ResetPasswordByEmailArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<>> ResetPasswordByPhoneAsync(const ResetPasswordByPhoneArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<LoginReply>> PasswordAsync(const PasswordLogin& body, std::stop_token stop = {}) const;
    Task<ApiResult<LoginReply>> GooglePlayLoginAsync(const GooglePlayLoginArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<LoginReply>> GooglePlayAsync(const GooglePlayLoginArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<>> CancelDeactivationRequestAsync(const CancelDeactivationRequestArgs& body,
                                                     std::stop_token stop = {}) const;
};

// About the account of whoever is signed in.
struct UserProfileClient : ServiceClient {
    UserProfileClient(std::string baseUrl, HttpClient& http);

    Task<ApiResult<LogoutReply>> LogoutAsync(std::stop_token stop = {}) const;
    Task<ApiResult<LoginReply>> GetUserProfileAsync(const GetUserProfileWhereInput& body,
                                                    std::stop_token stop = {}) const;
    Task<ApiResult<LoginReply>> UpdatePasswordAuthInfoAsync(const EditUserProfileArgs& body,
                                                            std::stop_token stop = {}) const;
    Task<ApiResult<InspectResult>> InspectAsync(const InspectArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<UserProfile>> BindAsync(const BindArgs& body, std::stop_token stop = {}) const;
    Task<ApiResult<InspectResult>> InspectWithGooglePlayAsync(const GooglePlayLoginArgs& body,
                                                              std::stop_token stop = {}) const;
    Task<ApiResult<InspectResult>> InspectWithAppleIdAsync(const AppleLogin& body, std::stop_token stop = {}) const;
    Task<ApiResult<GooglePlayProfile>> BindingWithGooglePlayAsync(const GooglePlayLoginArgs& body,
                                                                  std::stop_token stop = {}) const;
    Task<ApiResult<AppleProfile>> BindingWithAppleIdAsync(const AppleLogin& body, std::stop_token stop = {}) const;
};

}  // namespace UserAuthService

// Both, on the HTTP client that all services share: a new token counts for them at once.
struct APIsClient {
    explicit APIsClient(HttpClient& http) : UserAuth(http.BaseAddress(), http), UserProfile(http.BaseAddress(), http) {}

    UserAuthService::UserAuthClient UserAuth;
    UserAuthService::UserProfileClient UserProfile;
};
