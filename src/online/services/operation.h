#pragma once

#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_message.h"

// What a call does if the device reports no network.
enum class WhenOffline {
    Refuse,     // Fails without sending anything.
    TryAnyway,  // Tries, and reports a missing network if there is no response.
};

struct OperationInfo {
    HttpMethod method = HttpMethod::Post;
    std::string_view path;
    bool readsOnly = false;  // A POST that changes nothing, so it may be sent twice.
    WhenOffline whenOffline = WhenOffline::Refuse;
    bool concernsSession = false;  // Starts, renews or ends a session. Not repeated after a refusal.
    std::string_view notFound;     // If set, a 404 counts as a refusal by the service, with this message.
};

// An operation of a service. The client and the server use the same constant:
//
//     inline constexpr Operation<ExchangeRequest, ExchangeReply> Exchange{HttpMethod::Post, "/v1/GiftCode/Exchange"};
//
// The fields of `Query` are the arguments in the address.
template <typename RequestType, typename ReplyType, typename QueryType = Nothing>
struct Operation : OperationInfo {
    using Request = RequestType;
    using Reply = ReplyType;
    using Query = QueryType;

    constexpr Operation(HttpMethod method, std::string_view path) : OperationInfo{method, path} {}

    // Append these to the declaration: `= Operation<A, B>(HttpMethod::Post, "/Shop/Prices").ReadingOnly();`
    constexpr Operation ReadingOnly() const { return With(&OperationInfo::readsOnly, true); }
    constexpr Operation OfSession() const { return With(&OperationInfo::concernsSession, true); }
    constexpr Operation TriedOffline() const { return With(&OperationInfo::whenOffline, WhenOffline::TryAnyway); }
    constexpr Operation NotFoundAs(std::string_view message) const { return With(&OperationInfo::notFound, message); }

private:
    template <typename T>
    constexpr Operation With(T OperationInfo::*member, T value) const {
        Operation changed = *this;
        changed.*member = value;
        return changed;
    }
};
