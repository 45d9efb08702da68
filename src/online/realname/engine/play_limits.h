#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "online/realname/net/real_name_api.h"
#include "online/realname/records/play_rules.h"

class DataHelper;
class KitLog;
class PlayTimePurchaseDatas;
class PlayerBirthNameDatas;
class RealNameMessages;
class RealNameServers;
class RealNameSettings;
class RealNameSundry;
class RealNameUiUtil;
class Scope;

// Decides whether the current player may play and pay. Counts his playing time and payments.
class PlayLimits : public Owner {
public:
    using PlayReport = RealNameApi::PlayedTime;

    explicit PlayLimits(Scope& app);

    PlayPermission CanPlay(std::optional<DateTime> now = {});
    PlayPermission CanPlayWithCADPA(std::optional<DateTime> now = {});
    PurchasePermission CanPurchase(float purchaseValue, bool showRealNameWindow);
    void AddPurchase(float purchaseValue, std::optional<DateTime> now = {});

    // Whether the playing limits apply to the player. They never apply to adults.
    bool AreBinding();

    // Called every few seconds. Adds up the playing time if the limits apply, unless the channel counts it.
    void CountPlay();
    void StopCounting(bool untilNow = false);

    // Stops counting the playing time until `by` calls ResumeLogic or is destroyed.
    void PauseLogic(const Owner& by);
    void ResumeLogic(const Owner& by);
    bool IsPauseLogic() const;
    bool NeedUpdateLog = false;

    Task<> SetPlayedTime(PlayReport report);  // Sends the current account's totals to the server.
    Task<PlayReport> GetPlayedTime();         // Fetches the current account's totals from the server.
    // Fetches a minor's playing time and payments. Raises the local totals, but never lowers them.
    Task<> GetHistoryPlayTimePurchaseData();
    void KeepTotals();                                   // Fetches a minor's totals if the account has changed.
    void ReportChild(std::optional<DateTime> now = {});  // Sends a minor's totals. Does nothing for other players.

    Event<PlayReport> SetPlayTimePurchaseDataEvent, GetPlayTimePurchaseDataEvent;

private:
    bool IsReportedChild();
    void ReportPlayingChild(DateTime now);

    PlayerBirthNameDatas& _identities;
    PlayTimePurchaseDatas& _history;
    PlayRules& _rules;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    RealNameServers& _servers;
    RealNameApi& _api;
    RealNameMessages& _messages;
    RealNameUiUtil& _windows;
    DataHelper& _data;
    KitLog& _log;
    std::vector<OwnerRef> _pausedBy;
    std::string _totalsOf;  // The account whose totals were requested last.
};
