#pragma once

#include <stop_token>
#include <string>

#include "online/accounts/clients/user_profile_messages.h"
#include "online/services/service_client.h"

namespace UserAuthService {

// Calls that need no signed-in player. Without a network they fail with NetworkUnavailable.
struct UserAuthClient : ServiceClient {
    UserAuthClient(std::string baseUrl, HttpClient& http);

    auto LoginAsync(const LoginArgs& body, std::stop_token stop = {}) const { return Call(Login, body, stop); }
    auto RegisterByPhoneAsync(const RegisterByPhoneArgs& body, std::stop_token stop = {}) const {
        return Call(RegisterByPhone, body, stop);
    }
    auto RegisterByEmailAsync(const RegisterByEmailArgs& body, std::stop_token stop = {}) const {
        return Call(RegisterByEmail, body, stop);
    }
    auto SendVerificationCodeAsync(const SendVerificationCodeArgs& body, std::stop_token stop = {}) const {
        return Call(SendVerificationCode, body, stop);
    }
    auto ValidateVerificationCodeAsync(const VerifyCodeArgs& body, std::stop_token stop = {}) const {
        return Call(ValidateVerificationCode, body, stop);
    }
    auto ResetPasswordByEmailAsync(const ResetPasswordByEmailArgs& body, std::stop_token stop = {}) const {
        return Call(ResetPasswordByEmail, body, stop);
    }
    auto ResetPasswordByPhoneAsync(const ResetPasswordByPhoneArgs& body, std::stop_token stop = {}) const {
        return Call(ResetPasswordByPhone, body, stop);
    }
    auto PasswordAsync(const PasswordLogin& body, std::stop_token stop = {}) const {
        return Call(Password, body, stop);
    }
    auto GooglePlayLoginAsync(const GooglePlayLoginArgs& body, std::stop_token stop = {}) const {
        return Call(GooglePlayLogin, body, stop);
    }
    auto GooglePlayAsync(const GooglePlayLoginArgs& body, std::stop_token stop = {}) const {
        return Call(GooglePlay, body, stop);
    }
    auto CancelDeactivationRequestAsync(const CancelDeactivationRequestArgs& body, std::stop_token stop = {}) const {
        return Call(CancelDeactivationRequest, body, stop);
    }
};

struct UserProfileClient : ServiceClient {
    UserProfileClient(std::string baseUrl, HttpClient& http);

    auto LogoutAsync(std::stop_token stop = {}) const { return Call(Logout, stop); }
    auto GetUserProfileAsync(const GetUserProfileWhereInput& body, std::stop_token stop = {}) const {
        return Call(GetUserProfile, body, stop);
    }
    auto UpdatePasswordAuthInfoAsync(const EditUserProfileArgs& body, std::stop_token stop = {}) const {
        return Call(UpdatePasswordAuthInfo, body, stop);
    }
    auto InspectAsync(const InspectArgs& body, std::stop_token stop = {}) const { return Call(Inspect, body, stop); }
    auto BindAsync(const BindArgs& body, std::stop_token stop = {}) const { return Call(Bind, body, stop); }
    auto InspectWithGooglePlayAsync(const GooglePlayLoginArgs& body, std::stop_token stop = {}) const {
        return Call(InspectWithGooglePlay, body, stop);
    }
    auto InspectWithAppleIdAsync(const AppleLogin& body, std::stop_token stop = {}) const {
        return Call(InspectWithAppleId, body, stop);
    }
    auto BindingWithGooglePlayAsync(const GooglePlayLoginArgs& body, std::stop_token stop = {}) const {
        return Call(BindingWithGooglePlay, body, stop);
    }
    auto BindingWithAppleIdAsync(const AppleLogin& body, std::stop_token stop = {}) const {
        return Call(BindingWithAppleId, body, stop);
    }
};

}  // namespace UserAuthService

// The clients of the account service.
struct APIsClient {
    explicit APIsClient(HttpClient& http) : UserAuth(http.BaseAddress(), http), UserProfile(http.BaseAddress(), http) {}

    UserAuthService::UserAuthClient UserAuth;
    UserAuthService::UserProfileClient UserProfile;
};
