#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "online/services/operation.h"
#include "server/calls/router.h"
#include "server/calls/sent_values.h"

// Here a service registers a handler for each Operation of its client. A handler takes the call, then the operation's
// query and body, if any:
//
//     routes.SignedIn(WallApi::Raise, [](PlayerCall& call, const RaiseRequest& request) {
//         const auto height = call.db.One<int>("UPDATE walls SET height = height + 1 WHERE id = ? AND player = ? "
//                                              "RETURNING height", request.Id, call.player);
//         if (!height) throw Refusal(CommonErrorCodes::NOT_FOUND, "no such wall");
//         return RaiseReply{*height};
//     });
class Routes {
public:
    using Handler = Router::Handler;

    // `invalidInput` is the service's own error number for bad input.
    Routes(Router& router, JsonDialect dialect, int invalidInput = Refusal::InvalidInput)
        : _router(router), _dialect(dialect), _invalidInput(invalidInput) {}

    template <typename Request, typename Reply, typename Query, typename Handle>
    void SignedIn(const Operation<Request, Reply, Query>& operation, Handle handle) {
        const auto handleForPlayer = [&router = _router, handle](PlayerCall& call, const auto&... sent) {
            router.Authenticate(call);
            return handle(call, sent...);
        };
        _router.Add(operation.method, operation.path, Typed<PlayerCall, Request, Reply, Query>(handleForPlayer));
    }

    // Does not check the token, because a game whose token has expired must still be able to sign in.
    template <typename Request, typename Reply, typename Query, typename Handle>
    void Open(const Operation<Request, Reply, Query>& operation, Handle handle) {
        _router.Add(operation.method, operation.path, Typed<ServerCall, Request, Reply, Query>(std::move(handle)));
    }

    // For pages, files and packets. Does not check the token.
    void Plain(HttpMethod method, std::string_view path, Handler handler) {
        _router.Add(method, path, std::move(handler));
    }

    // The handler takes the call and the form's fields.
    template <typename Handle>
    void Form(std::string_view path, Handle handle) {
        _router.Add(HttpMethod::Post, path, [handle = std::move(handle)](PlayerCall& call) {
            return handle(call, NamedValues::OfForm(call.request.body));
        });
    }

private:
    template <typename Call, typename Request, typename Reply, typename Query, typename Handle>
    Handler Typed(Handle handle) const {
        return [handle = std::move(handle), dialect = _dialect, invalidInput = _invalidInput](Call& call) {
            try {
                if constexpr (std::is_same_v<Reply, Nothing>) {
                    Invoke<Request, Query>(handle, call, dialect);
                    return HttpAnswer();
                } else {
                    return HttpAnswer::Json(WriteJson<Reply>(Invoke<Request, Query>(handle, call, dialect), dialect));
                }
            } catch (Refusal& refusal) {
                if (refusal.error == Refusal::InvalidInput) refusal.error = invalidInput;
                throw;
            }
        };
    }

    // Parses the request before the handler begins the transaction.
    template <typename Request, typename Query, typename Handle, typename Call>
    static auto Invoke(const Handle& handle, Call& call, [[maybe_unused]] JsonDialect dialect) {
        constexpr bool HasQuery = !std::is_same_v<Query, Nothing>, HasBody = !std::is_same_v<Request, Nothing>;
        [[maybe_unused]] const IncomingRequest& sent = call.request;
        if constexpr (HasQuery && HasBody) {
            return handle(call, ReadSentQuery<Query>(sent.query), ReadSent<Request>(sent.body, dialect));
        } else if constexpr (HasQuery) {
            return handle(call, ReadSentQuery<Query>(sent.query));
        } else if constexpr (HasBody) {
            return handle(call, ReadSent<Request>(sent.body, dialect));
        } else {
            return handle(call);
        }
    }

    Router& _router;
    const JsonDialect _dialect;
    const int _invalidInput;
};
