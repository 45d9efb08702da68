#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "online/services/operation.h"
#include "server/calls/router.h"
#include "server/calls/sent_values.h"

// Where a service enters its handlers, by the constants that its client calls. A handler takes the call, then the
// operation's query and its body, where it has them. It returns the reply, or throws a Refusal:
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

    // Some services have a number of their own for bad input. It takes the place of Refusal::Invalid's.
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

    // A token is not looked at: a game that starts with a stale one must still reach its sign-in.
    template <typename Request, typename Reply, typename Query, typename Handle>
    void Open(const Operation<Request, Reply, Query>& operation, Handle handle) {
        _router.Add(operation.method, operation.path, Typed<ServerCall, Request, Reply, Query>(std::move(handle)));
    }

    // For pages and files, which are open to all and make their own answer.
    void Plain(HttpMethod method, std::string_view path, Handler handler) {
        _router.Add(method, path, std::move(handler));
    }

    // For what a page's form sends. The handler takes the call and the form's fields, which have been read by then.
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

    // All that was sent has been read when the handler begins: until then the call holds up no other.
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
