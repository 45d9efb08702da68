#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/backend/server_utils.h"

class MainThread;

// Calls the backend for the signed-in player. Use it to fetch and change his data:
//
//     const auto bought = co_await _calls.Change(Hints::Shown, &UserPaymentClient::BuyCommodityAsync, id, payType);
//
// Only one call runs at a time. After a change without an answer, the player's data is fetched again. Until then,
// changes are refused.
class AccountCalls : public Owner {
public:
    explicit AccountCalls(Scope& account);

    template <typename Client, typename Reply, typename... Parameters>
    Task<CallOutcome<Reply>> Fetch(Hints hints, Task<ApiResult<Reply>> (Client::*method)(Parameters...) const,
                                   std::type_identity_t<std::decay_t<Parameters>>... arguments) {
        co_await NextTurn();
        CallOutcome<Reply> outcome =
            co_await _server.ToCommonObservable((_account.Need<Client>().*method)(std::move(arguments)...), hints);
        EndTurn();
        co_return outcome;
    }

    // Sends a change, or refuses it if MayChange is false.
    template <typename Client, typename Reply, typename... Parameters>
    Task<CallOutcome<Reply>> Change(Hints hints, Task<ApiResult<Reply>> (Client::*method)(Parameters...) const,
                                    std::type_identity_t<std::decay_t<Parameters>>... arguments) {
        if (!MayChange()) {
            TellOfRefusal(hints);
            _refused.Raise();
            co_return CallOutcome<Reply>{{}, ErrorKind::TEMPORARY_UNAVAILABLE};
        }
        _changing = true;
        CallOutcome<Reply> outcome = co_await Fetch(hints, method, std::move(arguments)...);
        _changing = false;
        if (hints == Hints::Shown) _server.Tell(WhyOutdated(outcome.error));
        if (LeavesDoubt(outcome.error)) Doubt();
        co_return outcome;
    }

    // Adds a function that Doubt calls. It must return whether it has fetched its data, and show no hints.
    void KeepFresh(std::function<Task<bool>()> fetch) { _fetches.push_back(std::move(fetch)); }

    // Fetches the player's data again. Call it if a reply does not tell what has changed.
    void Doubt();

    bool MayChange() const { return !_inDoubt && !_changing; }

    Task<> Settled();  // Waits while Doubt() fetches the player's data.
    Task<> Idle();     // Ends when no call is running.

private:
    void TellOfRefusal(Hints hints);
    static std::string_view WhyOutdated(ErrorKind error);
    static bool LeavesDoubt(ErrorKind error);
    Task<> NextTurn();
    void EndTurn();
    Task<> FetchAll();
    Task<bool> HasProfile();

    Scope& _account;
    MainThread& _mainThread;
    ServerUtils& _server;
    std::vector<std::function<Task<bool>()>> _fetches;
    Event<> _turnEnded, _settled, _refused;
    bool _calling = false, _changing = false, _inDoubt = false;
};
