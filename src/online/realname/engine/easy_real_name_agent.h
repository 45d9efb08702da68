#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/owner.h"
#include "engine/object/ref.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "online/realname/engine/identity_fetch.h"
#include "online/realname/engine/identity_verifier.h"
#include "online/realname/engine/limit_dialogs.h"
#include "online/realname/engine/play_limits.h"
#include "online/realname/engine/real_name_messages.h"
#include "online/realname/records/play_rules.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_wrapper.h"

class CommonAgent;
class DataHelper;
class KitLog;
class MainThread;
class Object;
class PlayTimePurchaseDatas;
class RealNameUiUtil;
class Scope;
class TimeFixer;
class WallClock;

// Decides whether the current player may play and pay, and counts his playing time.
class EasyRealNameAgent : public Owner {
public:
    using Outcome = RealNameOutcome;
    using FetchedRealName = IdentityFetch::Fetched;
    using PlayReport = PlayLimits::PlayReport;
    using ChangedAge = IdentityVerifier::ChangedAge;
    struct CurrectData {
        ::PlayerType PlayerType{};
        int64_t secondsLeft = 0;
        float amountLeft = 0;
    };

    explicit EasyRealNameAgent(Scope& app);

    // Ends within 15 seconds. If the server has not answered by then, uses what this device knows.
    Task<> Start();
    bool IsInit() const { return _startLogic; }

    void Update(int passSeconds);  // Called every few seconds.
    void OnApplicationPause(bool pauseStatus);
    void Destroy();

    PlayPermission CanPlay(std::optional<DateTime> now = {}) { return _limits.CanPlay(now); }
    PlayPermission CanPlayWithCADPA(std::optional<DateTime> now = {}) {  // Also checks the game's age rating.
        return _limits.CanPlayWithCADPA(now);
    }
    PurchasePermission CanPurchase(float purchaseValue, bool showRealNameWindow) {
        return _limits.CanPurchase(purchaseValue, showRealNameWindow);
    }
    void AddPurchase(float purchaseValue, std::optional<DateTime> now = {}) { _limits.AddPurchase(purchaseValue, now); }
    ::PlayerType PlayerType() { return _identities.PlayerType(); }
    CurrectData GetCurrectData();

    void PauseLogic(const Owner& by) { _limits.PauseLogic(by); }
    void ResumeLogic(const Owner& by) { _limits.ResumeLogic(by); }
    bool IsPauseLogic() const { return _limits.IsPauseLogic(); }

    bool IsAsking() const { return _dialogs.IsAsking(); }
    Event<>& AskingEvent;

    Task<Outcome> VerifyRealNameInfo(std::string name, std::string personId, IdentifyType identifyType) {
        return _verifier.VerifyRealNameInfo(std::move(name), std::move(personId), identifyType);
    }

    void ChangeRealName(const std::string& calledFrom) { _dialogs.ChangeRealName(calledFrom); }

    Task<Outcome> GetRealNameInfo(bool isShowMsg) { return _fetch.GetRealNameInfo(isShowMsg); }
    Task<> ForceRefreshLocalCache();

    // Shows a verified minor how much time he has left, or that he may not play.
    void CheckCADPALimit(const Outcome& result, bool isCalledInternel);

    void AdditionGotoSceneOrQuit() { _dialogs.AdditionGotoSceneOrQuit(); }

    // The latest time that was noted. If the clock shows an earlier time, it was set back.
    DateTime LastLocalTime() const;
    void SetLastLocalTime(DateTime time);
    bool IsFakeTime();
    bool NeedCheckFakeTime = true;

    bool& NeedUpdateLog;  // Whether each check and pause is logged.

    // The UI object that contains the messages and dialogs. ShowLoadingRealNameParent is not used yet.
    Ref<Object>& ShowLoadingTransformParent;
    Ref<Object> ShowLoadingRealNameParent;

    Event<> AdditionEvent, FakeTimeEvent, InitResultEvent;
    Event<int> RemindMinuteEvent;
    Event<>& EnterPendingEvent;
    Event<Outcome>& VerifyRealNameResultEvent;
    Event<ChangedAge>& ChangeRealNameEvent;
    Event<FetchedRealName>& GetRealNameEvent;
    Event<PlayReport>& SetPlayTimePurchaseDataEvent;
    Event<PlayReport>& GetPlayTimePurchaseDataEvent;

private:
    bool IsOn() const { return _settings.IsOn(); }
    bool HasPlayer() const;
    bool HasOwnSource() const { return _settings.HasOwnSource(); }

    Task<> CheckRealName();
    Task<> AskServers();
    Task<> RefreshLocalCache();
    void StartLogic();
    void ListenToHost();
    void TakeChannelRealName(const RealNameHost::ChannelRealName& fetched);

    bool IsJudging() const;
    void CheckHeartBeat();
    void SolvePending();
    void RefreshChangeCount();
    void TellFakeTime();
    void Remind(int64_t secondsLeft);
    void Refuse(const std::string& message);
    void AfterVerifyRealNameResultEvent(const Outcome& result);

    MainThread& _mainThread;
    const WallClock& _device;
    TimeFixer& _clock;
    DataHelper& _data;
    const std::string _lastLocalTimeKey;  // Different for each server, because the servers' clocks can differ.
    CommonAgent& _common;
    KitLog& _log;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    RealNameHost& _host;
    RealNameApi& _api;
    RealNameServers& _servers;
    RealNameMessages& _messages;
    RealNameUiUtil& _windows;
    PlayerBirthNameDatas& _identities;
    PlayTimePurchaseDatas& _history;
    PlayLimits& _limits;
    LimitDialogs& _dialogs;
    IdentityFetch& _fetch;
    IdentityVerifier& _verifier;

    std::optional<Task<>> _check;  // The running or finished identity check. Empty until Start begins it.
    bool _startLogic = false;
    int64_t lastRemainSecond = 0;
};
