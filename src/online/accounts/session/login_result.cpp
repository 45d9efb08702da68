/*
 * Turns errors of the account services into login failures: a code for the program, a text for the
 * player, the details and the original exception. The number is mapped to a LoginErrorCode first,
 * and Localize picks the text from that code. The exception is kept because ServiceErrorOf later
 * recovers the service's error from it, and IsRefusal bases its answer on that. GatewayException
 * reads the error body of the older gateway separately.
 */
#include "online/accounts/session/login_result.h"

#include <utility>

#include "online/services/message_text.h"

LoginErrorCode ToLoginErrorCode(int serviceError) {
    using enum LoginErrorCode;
    using namespace CommonErrorCodes;
    constexpr std::pair<int, LoginErrorCode> Common[] = {
        {SUCCESS, UserNotExists},        {INVALID_INPUT, InvalidArgument},
        {NOT_FOUND, UserNotExists},      {TEMPORARY_UNAVAILABLE, ServiceUnavailable},
        {CLOSED, CloseServices},         {NETWORK_UNREACHABLE, NetworkUnavailable},
        {NETWORK_TIMEOUT, Timeout},      {NETWORK_UNTRUSTED, NetworkUnavailable},
        {INTERNAL_ERROR, InternalError},
    };
    // These codes have the same number at the service as in LoginErrorCode. For example, 10004
    // becomes PlayerHasBeenBanned. A number that is in neither table ends as UnExpectError, even
    // if LoginErrorCode has a name for it, as with 10006, Timeout.
    constexpr LoginErrorCode TakenAsTheyAre[] = {InvalidArgument,
                                                 Unauthenticated,
                                                 PlayerHasBeenBanned,
                                                 PlayerBetaAccessNotAvailable,
                                                 PlayerBetaAccessExpired,
                                                 PlayerBetaAccessNotStarted,
                                                 CloseServices,
                                                 DistroLoginNotAllowed,
                                                 DistroNewPlayerNotAllowed,
                                                 AccountDeactivating,
                                                 InternalError};
    for (const auto& [error, code] : Common) {
        if (error == serviceError) return code;
    }
    for (const LoginErrorCode code : TakenAsTheyAre) {
        if (int(code) == serviceError) return code;
    }
    return UnExpectError;
}

std::string Localize(LoginErrorCode code, const Accounts::Localization& texts) {
    using enum LoginErrorCode;
    switch (code) {
        case UserNotExists:
            return texts.Text("cloudsave/not_fount_account");
        case InvalidArgument:
        case Unauthenticated:
            return texts.Text("cloudsave/password_err");
        case PlayerHasBeenBanned:
            return texts.GetErrorCodeLocalization(Err::Account_forbidden);
        case NetworkUnavailable:
        case Timeout:
            return texts.GetErrorCodeLocalization(Err::ConnectError);
        case LoginAttemptThrottled:
            return texts.GetErrorCodeLocalization(Err::Operate_too_often);
        case PlayerBetaAccessNotAvailable:
            // The sentence is both the key and the fallback: Text has no row for it, so it looks
            // for a translation under the sentence itself.
            return texts.Text("该账号无测试资格");
        case PlayerBetaAccessExpired:
            return texts.Text("测试已结束");
        case PlayerBetaAccessNotStarted:
            return texts.Text("游戏暂未开启");
        case CloseServices:
            return texts.Text("服务已停止");
        case InternalError:
            return texts.GetErrorCodeLocalization(Err::Net_err_try_again);
        // Codes without a case, such as ServiceUnavailable, AccountDeactivating and Cancelled,
        // share the text for an unknown error.
        default:
            return texts.GetErrorCodeLocalization(Err::Unknow_error);
    }
}

std::map<std::string, std::string> DetailsOf(const Errors::ApiException& error) {
    std::map<std::string, std::string> details;
    for (const auto& [name, value] : error.Result.Errordetails) details[name] = value;
    return details;
}

LoginFailure ToLoginFailure(const Errors::ApiException& error, const Accounts::Localization& texts) {
    const LoginErrorCode code = ToLoginErrorCode(error.Result.Error);
    // A "localizedDetail" from the service takes precedence over the text chosen by code. Localize
    // runs in either case, as its result is an argument of the call.
    return {code, error.Result.Errordetails.GetValueOrDefault("localizedDetail", Localize(code, texts)),
            DetailsOf(error), std::make_exception_ptr(error)};
}

LoginFailure OfflineLoginFailure(const Accounts::Localization& texts) {
    // There is no exception to keep, so IsRefusal judges this failure by its code and answers
    // false.
    return {LoginErrorCode::NetworkUnavailable, Localize(LoginErrorCode::NetworkUnavailable, texts)};
}

LoginFailure UnexpectedLoginFailure(std::exception_ptr cause, const Accounts::Localization& texts) {
    // The code and the text differ on purpose of the caller's view: the program sees
    // UnExpectError, while the player reads the InternalError text, which comes from
    // Err::Net_err_try_again.
    return {LoginErrorCode::UnExpectError, Localize(LoginErrorCode::InternalError, texts), {}, std::move(cause)};
}

std::optional<Errors::ApiException> ServiceErrorOf(const LoginFailure& failure) {
    try {
        // An exception_ptr can be inspected only by throwing it again. The check is needed because
        // rethrowing a null pointer is undefined.
        if (failure.Exception) std::rethrow_exception(failure.Exception);
    } catch (const Errors::ApiException& error) {
        // Returns a copy, as the caught reference must not be used after the handler has ended.
        return error;
    } catch (const std::exception&) {  // The failure does not come from a call to a service.
    }
    return std::nullopt;
}

bool IsRefusal(const LoginFailure& failure) {
    const std::optional<Errors::ApiException> call = ServiceErrorOf(failure);
    // With a service error, its own flag decides and the code is ignored. Without one, only
    // Unauthenticated counts, which is what SessionRenewal::Renew returns when it finds no cached
    // session.
    return call ? call->IsRefusal : failure.Error == LoginErrorCode::Unauthenticated;
}

GatewayException GatewayException::FromJson(std::string_view json) {
    // An empty result becomes a JsonError, so TryParse can treat it like malformed JSON.
    if (auto body = ReadMessage<GatewayException>(json, WireJson)) return std::move(*body);
    throw JsonError("no error body");
}

std::optional<GatewayException> GatewayException::TryParse(std::string_view json) try {
    return FromJson(json);
} catch (const JsonError&) {
    return std::nullopt;
}
