#pragma once

#include "online/backend/server_utils.h"
#include "online/backend/store_messages.h"
#include "online/player/calls/user_remote_data_utils.h"

class AccountCalls;
class GamePaymentManager;

// Rewards that the backend pays on request. They are remembered until they are paid.
class PendingClaim : public Owner {
public:
    using ClaimCall = std::function<Task<CallOutcome<ClaimAttachmentReply>>()>;

    PendingClaim(Scope& account, UserRemoteDataUtils::Key remoteKey, ClaimCall claim);

    // Call it before asking the service, because its answer may be lost. Then call Start or Forget.
    void Expect();
    void Start(bool isCertain);  // Claims the rewards. Pass false if there may be none.
    void Forget();               // Call it if the service promised no rewards.

    // Call these when the menu opens and closes.
    void Resume();
    void Stop() { ++_run; }

    Event<GeneralReward> OnClaimed;

private:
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
    std::optional<bool> _isDue;  // Nullopt until it is read or set.
    int _expected = 0;           // How many calls of Expect still need a Start or Forget.
    int _promises = 0, _run = 0;
    bool _isPromised = false;  // Whether the service has confirmed that there are rewards.
};
