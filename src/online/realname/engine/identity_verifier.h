#pragma once

#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "engine/time/date_time.h"
#include "online/realname/engine/real_name_messages.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_wrapper.h"

class CommonAgent;
class IdentityFetch;
class KitLog;
class MainThread;
class PlayLimits;
class PlayerBirthNameDatas;
class PlayTimePurchaseDatas;
class RealNameApi;
class RealNameServers;
class RealNameSundry;
class RealNameUiUtil;
class Scope;

// Checks the typed identity. The name and number are never stored or logged.
class IdentityVerifier : public Owner {
public:
    struct ChangedAge {
        int beforeAge = 0, nowAge = 0;
    };

    explicit IdentityVerifier(Scope& app);

    // Each player's checks run one after another. A second call with the same identity gets the result of the first.
    Task<RealNameOutcome> VerifyRealNameInfo(std::string name, std::string personId, IdentifyType identifyType);

    bool NeedWarChild = true, NeedWarCADPA = true;

    Event<RealNameOutcome> VerifyRealNameResultEvent;
    Event<> EnterPendingEvent;
    Event<ChangedAge> ChangeRealNameEvent;

private:
    struct Input {
        std::string name, personId;
        IdentifyType identifyType{};
        std::string recordKey = "";  // The key under which PlayerBirthNameDatas stores this identity.
        bool operator==(const Input&) const = default;
    };

    Task<RealNameOutcome> Verify(Input input, std::optional<Task<RealNameOutcome>> earlier);
    Task<RealNameOutcome> ConfirmAndCheck(Input input);
    Task<RealNameOutcome> WaitForPending();
    Task<bool> ConfirmsMinor();

    Task<RealNameOutcome> Check(Input input);
    RealNameOutcome CheckNothing(const Input& input);
    RealNameOutcome CheckHere(const Input& input);
    Task<RealNameOutcome> CheckByServer(Input input);
    Task<RealNameOutcome> SetPandrelRealNameInfo(std::string name, std::string personId, RealNameAccount account,
                                                 std::string recordKey, bool isForce);
    RealNameOutcome KeepBirth(DateTime birth);
    RealNameOutcome KeepUnknownAdult();

    Task<RealNameOutcome> EnterPending(RealNameAccount account, std::string recordKey);

    // Whether to warn the player that he has typed a minor's identity.
    bool IsChild(const std::string& name, const std::string& personId, IdentifyType identifyType) const;
    // Despite its name, true if the player should be warned that he is too young for the game's age rating.
    bool IsCADPAAllowed(const std::string& name, const std::string& personId, IdentifyType identifyType) const;
    bool IsYounger(const Input& input, int age) const;

    PlayerBirthNameDatas& _identities;
    PlayTimePurchaseDatas& _history;
    PlayLimits& _limits;
    IdentityFetch& _fetch;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    RealNameServers& _servers;
    RealNameApi& _api;
    RealNameMessages& _messages;
    RealNameUiUtil& _windows;
    CommonAgent& _common;
    MainThread& _mainThread;
    KitLog& _log;
    std::optional<Task<RealNameOutcome>> _running;
    Input _runningInput;  // What _running checks.
};
