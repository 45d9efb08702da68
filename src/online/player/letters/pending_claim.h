#pragma once

#include "online/backend/backend_clients.h"
#include "online/backend/server_utils.h"
#include "online/player/calls/interval_execute_task.h"
#include "online/player/calls/user_remote_data_utils.h"

class AccountCalls;
class GamePaymentManager;
enum class ErrorKind;

// Rewards that another service has promised, and that the backend pays when it is asked. A remote value remembers them
// until it has, also when the game ends meanwhile.
class PendingClaim : public Owner {
public:
    using ClaimCall = std::function<Task<CallOutcome<ClaimAttachmentReply>>()>;

    PendingClaim(Scope& account, UserRemoteDataUtils::Key remoteKey, ClaimCall claim);

    // Before the service is asked: its answer may be lost.
    void Expect();
    void Start() { _schedule.Start(); }

    // Nothing was promised after all.
    void Forget();

    // The menu begins and ends.
    void Resume();
    void Stop() { _schedule.Stop(); }

    Event<GeneralReward> OnClaimed;

private:
    Task<> Claim();
    void SetPending(bool pending);

    Scope& _account;
    AccountCalls& _calls;
    GamePaymentManager& _assets;
    const UserRemoteDataUtils::Key _remoteKey;
    const ClaimCall _claim;
    IntervalExecuteTask _schedule;
    bool _claiming = false, _wasPending = false;
};
