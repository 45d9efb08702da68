/*
 * Offers a typed method for each operation declared in idcheck_messages.h. Each one hands its
 * operation constant, the body if there is one, and the stop token to ServiceClient::Call, and
 * adds no logic of its own.
 */
#pragma once

#include <stop_token>
#include <string>

#include "online/realname/idcheck/idcheck_messages.h"
#include "online/services/service_client.h"

// Not used by the game yet.
namespace Idcheck {

// Calls the identity check's JSON service. The game uses RealNameApi instead.
struct IdcheckClient : ServiceClient {
    IdcheckClient(std::string baseUrl, HttpClient& http);

    // The return type follows from the reply type of the operation, so a changed reply needs no
    // edit here. A default stop token has no stop source, so such a call cannot be cancelled
    // through it.
    auto ValidateAsync(const ValidateRequest& body, std::stop_token stop = {}) const {
        return Call(Validate, body, stop);
    }
    // Takes no body, because the operation's request type is Nothing.
    auto GetIdentityAsync(std::stop_token stop = {}) const { return Call(GetIdentity, stop); }
    auto NotifyUserSessionAsync(const NotifyUserSessionRequest& body, std::stop_token stop = {}) const {
        return Call(NotifyUserSession, body, stop);
    }
    auto SessionHeartBeatAsync(const SessionHeartBeatRequest& body, std::stop_token stop = {}) const {
        return Call(SessionHeartBeat, body, stop);
    }
    auto GetPurchasedAmountAsync(std::stop_token stop = {}) const { return Call(GetPurchasedAmount, stop); }
    auto GameTimeReportAsync(const GameTimeReportRequest& body, std::stop_token stop = {}) const {
        return Call(GameTimeReport, body, stop);
    }
    auto GetGameTimeAsync(const GetGameTimeRequest& body, std::stop_token stop = {}) const {
        return Call(GetGameTime, body, stop);
    }
    auto ValidateVNAsync(const ValidateVNRequest& body, std::stop_token stop = {}) const {
        return Call(ValidateVN, body, stop);
    }
    auto GetIdentityVNAsync(std::stop_token stop = {}) const { return Call(GetIdentityVN, stop); }
};

}  // namespace Idcheck
