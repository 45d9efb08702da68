#pragma once

#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_message.h"

// What a call does while the device reports no network.
enum class WhenOffline {
    Refuse,     // It fails, and nothing is sent.
    TryAnyway,  // Only its failure is blamed on the network.
};

// What an operation is, apart from its messages.
struct OperationInfo {
    HttpMethod method = HttpMethod::Post;
    std::string_view path;
    bool readsOnly = false;  // A POST that changes nothing: it may use a connection that stands open.
    WhenOffline whenOffline = WhenOffline::Refuse;
    bool concernsSession = false;  // It begins, renews or ends one, so that a refusal ends none.
    std::string_view notFound;     // The message for a 404, where that has an error body as a 400 has.
};

// One operation of a service. The client calls it and the server answers it by the same constant:
//
//     inline constexpr Operation<ExchangeRequest, ExchangeReply> Exchange{HttpMethod::Post, "/v1/GiftCode/Exchange"};
//
// `Request` is the body and `Reply` what comes with a 200, both as JSON. The fields of the record `Query` are the
// arguments in the address. Each may be Nothing.
template <typename RequestType, typename ReplyType, typename QueryType = Nothing>
struct Operation : OperationInfo {
    using Request = RequestType;
    using Reply = ReplyType;
    using Query = QueryType;

    constexpr Operation(HttpMethod method, std::string_view path) : OperationInfo{method, path} {}

    // To append to the declaration: `= Operation<A, B>(HttpMethod::Post, "/Shop/Prices").ReadingOnly();`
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
