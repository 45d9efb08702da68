#pragma once

#include <exception>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "online/accounts/session/account_texts.h"
#include "online/accounts/session/sdk_state.h"
#include "online/services/api_exception.h"

ENUM(LoginErrorCode, UserNotExists, Ok = 200, InvalidArgument = 10000, Unauthenticated, FunctionNotFound, UnExpectError,
     PlayerHasBeenBanned, NetworkUnavailable, Timeout, ServiceUnavailable, NativeClientError, LoginAttemptThrottled,
     PlayerBetaAccessNotAvailable, PlayerBetaAccessExpired, PlayerBetaAccessNotStarted, CloseServices,
     DistroLoginNotAllowed = 10016, DistroNewPlayerNotAllowed, AccountDeactivating, Cancelled = 100014, InternalError);

// The result of a login or a renewal. A failure's description is a text for the player, or empty.
using LoginFailure = Failure<LoginErrorCode>;
using LoginGenericResult = Result<SdkState, LoginFailure>;

inline bool FailedWith(const LoginGenericResult& result, LoginErrorCode code) {
    return !result.IsOk() && result.Error().Error == code;
}

LoginErrorCode ToLoginErrorCode(int serviceError);
std::string Localize(LoginErrorCode code, const Accounts::Localization& texts);

std::map<std::string, std::string> DetailsOf(const Errors::ApiException& error);

// Describes the failure by the service's own text for the player, if it has sent one.
LoginFailure ToLoginFailure(const Errors::ApiException& error, const Accounts::Localization& texts);
LoginFailure OfflineLoginFailure(const Accounts::Localization& texts);
LoginFailure UnexpectedLoginFailure(std::exception_ptr cause, const Accounts::Localization& texts);

// The error of the service call that caused the failure. Nullopt if the cause was something else.
std::optional<Errors::ApiException> ServiceErrorOf(const LoginFailure& failure);

// Whether the service itself has reported the failure, or there was no session to renew.
bool IsRefusal(const LoginFailure& failure);

struct AccountSuccessResult {
    UniversalSdkType SdkType{};
    bool IsRenew = false;
};

struct AccountFailResult {
    UniversalSdkType SdkType{};
    bool IsRenew = false;
    int ErrCode = 0;
    std::string ErrMsg;
    std::string OriginErrCode = "0", OriginErrMsg;  // The platform agent's error.
    std::string Extra;
};

using AccountFailure = Failure<AccountFailResult>;
using AccountGenericResult = Result<AccountSuccessResult, AccountFailure>;

// The platform's agent could not sign the player in.
struct NativeClientException : std::runtime_error {
    NativeClientException(const std::string& errorCode, const std::string& reason)
        : std::runtime_error(errorCode + ": " + reason), ErrorCode(errorCode), Reason(reason) {}

    std::string ErrorCode, Reason;
};

ENUM(GatewayErrorCode, InvalidArgument = 10000, Unauthenticated, FunctionNotFound, UnExpectError, PlayerHasBeenBanned,
     NetworkUnavailable, Timeout, AlreadyExists, PlayerBetaAccessNotAvailable = 10010, PlayerBetaAccessExpired,
     PlayerBetaAccessNotStarted);

// The error body of the older account gateway.
struct GatewayException {
    static GatewayException FromJson(std::string_view json);  // Throws JsonError.
    static std::optional<GatewayException> TryParse(std::string_view json);

    bool Ok = false;
    GatewayErrorCode ErrorCode{};
    std::string Message;
    RECORD(GatewayException, Ok, ErrorCode, Message)
};
