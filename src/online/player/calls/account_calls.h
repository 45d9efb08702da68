#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/backend/server_utils.h"

class MainThread;

// Calls the backend for the signed-in player, so that what the game knows of him never parts from what he owns. All
// that he has is fetched and changed through it:
//
//     const auto bought = co_await _calls.Change(Hints::Shown, &UserPaymentClient::BuyCommodityAsync, id, payType);
//
// One call runs at a time, for an older reply must not overwrite a newer one.
//
// When a change stays without an answer, it may have been made or not. Then everything is fetched anew before the
// next one, and what the player asks for meanwhile is refused: he saw the old state, and would pay twice.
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

    // Refused while another one is under way, too, and the player is told. It is never repeated.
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

    // `fetch` says whether it has succeeded. It is silent, for it runs in the background until it does.
    void KeepFresh(std::function<Task<bool>()> fetch) { _fetches.push_back(std::move(fetch)); }

    // For a reply that does not say what has changed.
    void Doubt();

    // Whether a change is made, and not refused, when it is asked for now.
    bool MayChange() const { return !_inDoubt && !_changing; }

    // Done as soon as the game knows again what the player has, and as soon as no call is running.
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
