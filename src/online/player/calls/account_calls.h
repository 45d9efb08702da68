#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/backend/server_utils.h"

class MainThread;

// Calls the backend for the signed-in player. Fetch and change his data only through this, so that the game always
// knows what he owns:
//
//     const auto bought = co_await _calls.Change(Hints::Shown, &UserPaymentClient::BuyCommodityAsync, id, payType);
//
// Only one call runs at a time, so that an older reply can't overwrite a newer one.
//
// If a change gets no answer, it may have been made or not. Then everything is fetched again, and changes are refused
// until that is done: the player sees old data and could pay twice.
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

    // Sends a change, but never twice. Refuses it while another change is running or while the game's data may be
    // outdated.
    template <typename Client, typename Reply, typename... Parameters>
    Task<CallOutcome<Reply>> Change(Hints hints, Task<ApiResult<Reply>> (Client::*method)(Parameters...) const,
                                    std::type_identity_t<std::decay_t<Parameters>>... arguments) {
        if (!MayChange()) {
            TellOfRefusal(hints);
            co_return CallOutcome<Reply>{{}, ErrorKind::TEMPORARY_UNAVAILABLE};
        }
        _changing = true;
        CallOutcome<Reply> outcome = co_await Fetch(hints, method, std::move(arguments)...);
        _changing = false;
        if (hints == Hints::Shown) _server.Tell(WhyOutdated(outcome.error));
        if (LeavesDoubt(outcome.error)) Doubt();
        co_return outcome;
    }

    // Registers a fetch for Doubt, which repeats all fetches in the background until each returns true. A fetch must
    // show no hints.
    void KeepFresh(std::function<Task<bool>()> fetch) { _fetches.push_back(std::move(fetch)); }

    // Fetches all data of the player again. Call it if a reply does not tell what has changed.
    void Doubt();

    bool MayChange() const { return !_inDoubt && !_changing; }

    // Settled ends when the game knows again what the player owns; Idle ends when no call is running.
    Task<> Settled();
    Task<> Idle();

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
    Event<> _turnEnded, _settled;
    bool _calling = false, _changing = false, _inDoubt = false;
};
