#pragma once

#include "online/backend/server_utils.h"
#include "online/backend/store_messages.h"
#include "online/player/calls/user_remote_data_utils.h"

class AccountCalls;
class GamePaymentManager;

// Rewards that another service has promised, and that the backend pays when it is asked. A remote value remembers them
// until it has, also when the game ends meanwhile.
class PendingClaim : public Owner {
public:
    using ClaimCall = std::function<Task<CallOutcome<ClaimAttachmentReply>>()>;

    PendingClaim(Scope& account, UserRemoteDataUtils::Key remoteKey, ClaimCall claim);

    // Before the service is asked, for its answer may be lost. Then one of the next two.
    void Expect();
    void Start(bool isCertain);  // It has promised something, or may have.
    void Forget();               // It has not.

    // The menu begins and ends.
    void Resume();
    void Stop();

    Event<GeneralReward> OnClaimed;

private:
    Task<> TellWhenLate();
    Task<> Run(double firstPause = 1);
    Task<ErrorKind> Claim();
    bool IsDue();
    void SetDue(bool due);
    void Remember();

    Scope& _account;
    MainThread& _mainThread;
    ServerUtils& _server;
    AccountCalls& _calls;
    GamePaymentManager& _assets;
    const UserRemoteDataUtils::Key _remoteKey;
    const ClaimCall _claim;
    std::optional<bool> _isDue;  // Absent until the remote value was read.
    int _expected = 0;           // Services that have not answered yet.
    int _promises = 0, _run = 0, _waits = 0;
    bool _isPromised = false;  // For certain.
};
