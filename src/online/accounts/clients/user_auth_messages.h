#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/record/wire_json.h"
#include "online/platform/kit/config/sdk_types.h"
#include "online/services/operation.h"

// Messages of the account service, such as those for signing in and registering.
namespace UserAuthService {

// The service's own numbering. From 18 on it differs from UniversalSdkType.
ENUM(LoginType, Unknown, AccountName, Phone, Email, Carrier, Sms, HuLuXia, Google = 8, AppleGameCenter, Steam, Guest,
     Apple, Bilibili, ShangYou, FourThreeNineNine, GooglePlay, TapTap, LianYun233, XiaoMi, HeZi4399, Uc, Game7723,
     ByteDance, KuaiShou, BaiDu);

ENUM(VerificationKind, Email = 1, Phone);

ENUM(LoginErrorKind, UserNotExists, Ok = 200, InvalidArgument = 10000, Unauthenticated, FunctionNotFound, UnExpectError,
     PlayerHasBeenBanned, NetworkUnavailable, Timeout, AlreadyExists, NativeClientError, LoginAttemptThrottled,
     AccountDeactivating = 10018);

struct LoginArgs {
    UniversalSdkType LoginType{};
    std::optional<std::string> Account, Password;
    std::optional<std::string> Credential;  // JSON: a GuestCredential, or a platform agent's answer.
    RECORD(LoginArgs, LoginType, Account, Password, Credential)
};

struct GuestCredential {
    std::string UniqueId;
    std::string guestId;  // Empty at the first login.
    RECORD(GuestCredential, Named(UniqueId, "UniqueId"), guestId)
};

struct PasswordLogin {
    UserAuthService::LoginType LoginType{};
    std::optional<std::string> Account, Password;
    RECORD(PasswordLogin, LoginType, Account, Password)
};

struct RegisterByPhoneArgs {
    std::optional<std::string> Phone, Password, Verification_code;
    RECORD(RegisterByPhoneArgs, Phone, Password, Verification_code)
};

struct RegisterByEmailArgs {
    std::optional<std::string> Email, Password;
    RECORD(RegisterByEmailArgs, Email, Password)
};

struct SendVerificationCodeArgs {
    VerificationKind Type{};
    std::optional<std::string> Account;
    RECORD(SendVerificationCodeArgs, Type, Account)
};

struct VerifyCodeArgs {
    std::optional<std::string> Account, Code;
    RECORD(VerifyCodeArgs, Account, Code)
};

struct ResetPasswordByEmailArgs {
    std::optional<std::string> Email, Password;
    RECORD(ResetPasswordByEmailArgs, Email, Password)
};

struct ResetPasswordByPhoneArgs {
    std::optional<std::string> Phone, Password, Code;
    RECORD(ResetPasswordByPhoneArgs, Phone, Password, Code)
};

struct CancelDeactivationRequestArgs {
    std::optional<std::string> DeactivationToken;
    RECORD(CancelDeactivationRequestArgs, DeactivationToken)
};

struct GooglePlayLoginArgs {
    std::optional<std::string> Token, Uid, Email;
    RECORD(GooglePlayLoginArgs, Token, Uid, Email)
};

struct AppleLogin {
    std::optional<std::string> IdentityToken;
    RECORD(AppleLogin, IdentityToken)
};

// Times in replies are Unix seconds.

struct SessionInfoLite {
    int64_t Uid = 0;
    std::optional<std::string> Token;
    int64_t Expire = 0;
    RECORD(SessionInfoLite, Uid, Token, Expire)
};

struct AppleGameCenterProfile {
    std::optional<std::string> PlayerId, TeamPlayerId;
    RECORD(AppleGameCenterProfile, NotNull(PlayerId), NotNull(TeamPlayerId, "teamPlayId"))
};

struct GooglePlayProfile {
    std::optional<std::string> OpenId;
    RECORD(GooglePlayProfile, OpenId)
};

struct AppleProfile {
    std::optional<std::string> Sub;
    RECORD(AppleProfile, Sub)
};

struct BilibiliProfile {
    std::optional<std::string> OpenId, Username;
    RECORD(BilibiliProfile, OpenId, Username)
};

struct ShangYouProfile {
    std::optional<std::string> ShangYouUid;
    RECORD(ShangYouProfile, ShangYouUid)
};

struct UserProfile {
    AppleGameCenterProfile AppleGameCenter;
    int64_t Id = 0, CreatedAt = 0, DeactivatedAt = 0;
    std::optional<std::string> AccountName, Email, Phone;
    bool IsEmailValidated = false;
    std::optional<GooglePlayProfile> GooglePlay;
    std::optional<AppleProfile> Apple;
    std::optional<BilibiliProfile> Bilibili;
    std::optional<ShangYouProfile> ShangYou;
    RECORD(UserProfile, AppleGameCenter, Id, CreatedAt, DeactivatedAt, AccountName, Email, Phone, IsEmailValidated,
           GooglePlay, Apple, Bilibili, ShangYou)
};

// The user as known to the platform that signed him in. A guest's id is a secret.
struct NativeUserInfo {
    UniversalSdkType Type{};
    std::optional<std::string> Id, Name, Extra;
    RECORD(NativeUserInfo, Type, Id, Name, Extra)
};

struct Player {
    int64_t Id = 0;  // The player's id in the game's backend, not the user's id.
    std::optional<std::string> Status;
    bool BetaAccess = false;
    RECORD(Player, Id, Status, BetaAccess)
};

struct LegacyGateway {
    std::optional<std::string> Host, Token;
    RECORD(LegacyGateway, Host, Token)
};

struct LoginReply {
    std::optional<SessionInfoLite> Session;
    std::optional<UserProfile> User;
    std::optional<NativeUserInfo> NativeUser;
    std::optional<UserAuthService::Player> Player;
    bool IsNewUser = false;
    std::optional<UserAuthService::LegacyGateway> LegacyGateway;
    RECORD(LoginReply, Session, User, NativeUser, Player, IsNewUser, LegacyGateway)
};

inline constexpr auto Login = Operation<LoginArgs, LoginReply>(HttpMethod::Post, "/UserAuth/Login").OfSession();
inline constexpr auto RegisterByPhone =
    Operation<RegisterByPhoneArgs, LoginReply>(HttpMethod::Post, "/UserAuth/RegisterByPhone");
inline constexpr auto RegisterByEmail =
    Operation<RegisterByEmailArgs, Nothing>(HttpMethod::Post, "/UserAuth/RegisterByEmail");
inline constexpr auto SendVerificationCode =
    Operation<SendVerificationCodeArgs, Nothing>(HttpMethod::Post, "/UserAuth/SendVerificationCode");
inline constexpr auto ValidateVerificationCode =
    Operation<VerifyCodeArgs, Nothing>(HttpMethod::Post, "/UserAuth/ValidateVerificationCode");
inline constexpr auto ResetPasswordByEmail =
    Operation<ResetPasswordByEmailArgs, Nothing>(HttpMethod::Post, "/UserAuth/ResetPasswordByEmail");
inline constexpr auto ResetPasswordByPhone =
    Operation<ResetPasswordByPhoneArgs, Nothing>(HttpMethod::Post, "/UserAuth/ResetPasswordByPhone");
inline constexpr auto Password = Operation<PasswordLogin, LoginReply>(HttpMethod::Post, "/UserAuth/Password");
inline constexpr auto GooglePlayLogin =
    Operation<GooglePlayLoginArgs, LoginReply>(HttpMethod::Post, "/UserAuth/GooglePlayLogin");
inline constexpr auto GooglePlay = Operation<GooglePlayLoginArgs, LoginReply>(HttpMethod::Post, "/UserAuth/GooglePlay");
inline constexpr auto CancelDeactivationRequest =
    Operation<CancelDeactivationRequestArgs, Nothing>(HttpMethod::Post, "/UserAuth/CancelDeactivationRequest");

}  // namespace UserAuthService
