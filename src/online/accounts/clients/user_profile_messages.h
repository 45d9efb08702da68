#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/accounts/clients/user_auth_messages.h"

namespace UserAuthService {

ENUM(InspectErrorKind, InvalidArgument, InternalError, UnExpected, NativeClientError);

struct GetUserProfileWhereInput {
    std::optional<std::vector<UniversalSdkType>> GrantTypes;
    RECORD(GetUserProfileWhereInput, GrantTypes)
};

// Fields that stay the same are not set.
struct PasswordAuthUpdateInput {
    std::optional<std::string> Phone, Email, Password;
    RECORD(PasswordAuthUpdateInput, Phone, Email, Password)
};

struct DoubleCheckOption {
    std::optional<std::string> Password;  // The current password.
    LoginType VerificationBy{};
    std::optional<std::string> VerificationCode;  // The code that was sent to the new phone number or email address.
    RECORD(DoubleCheckOption, Password, VerificationBy, VerificationCode)
};

struct EditUserProfileArgs {
    std::optional<PasswordAuthUpdateInput> UpdateInput;
    std::optional<DoubleCheckOption> DoubleCheck;
    RECORD(EditUserProfileArgs, UpdateInput, DoubleCheck)
};

struct InspectArgs {
    UniversalSdkType InspectType{};
    std::optional<std::string> Credential;
    RECORD(InspectArgs, InspectType, Credential)
};

struct BindArgs {
    UniversalSdkType BindType{};
    std::optional<std::string> Credential;
    RECORD(BindArgs, BindType, Credential)
};

struct InspectResult {
    bool Ok = false;  // True if the service knows the platform's account.
    RECORD(InspectResult, Ok)
};

struct LogoutReply {
    RECORD(LogoutReply)
};

inline constexpr auto Logout = Operation<Nothing, LogoutReply>(HttpMethod::Post, "/UserProfile/Logout").OfSession();
inline constexpr auto GetUserProfile =
    Operation<GetUserProfileWhereInput, LoginReply>(HttpMethod::Post, "/UserProfile/GetUserProfile").OfSession();
inline constexpr auto UpdatePasswordAuthInfo =
    Operation<EditUserProfileArgs, LoginReply>(HttpMethod::Post, "/UserProfile/UpdatePasswordAuthInfo");
inline constexpr auto Inspect =
    Operation<InspectArgs, InspectResult>(HttpMethod::Post, "/UserProfile/Inspect").ReadingOnly();
inline constexpr auto Bind = Operation<BindArgs, UserProfile>(HttpMethod::Post, "/UserProfile/Bind");
inline constexpr auto InspectWithGooglePlay =
    Operation<GooglePlayLoginArgs, InspectResult>(HttpMethod::Post, "/UserProfile/InspectWithGooglePlay").ReadingOnly();
inline constexpr auto InspectWithAppleId =
    Operation<AppleLogin, InspectResult>(HttpMethod::Post, "/UserProfile/InspectWithAppleId").ReadingOnly();
inline constexpr auto BindingWithGooglePlay =
    Operation<GooglePlayLoginArgs, GooglePlayProfile>(HttpMethod::Post, "/UserProfile/BindingWithGooglePlay");
inline constexpr auto BindingWithAppleId =
    Operation<AppleLogin, AppleProfile>(HttpMethod::Post, "/UserProfile/BindingWithAppleId");

}  // namespace UserAuthService
