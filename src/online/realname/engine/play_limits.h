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

// Whether the current player may play and pay, and the count of what he does. A minor's is also told to the server,
// for he may own more than one device.
class PlayLimits : public Owner {
public:
    using PlayReport = RealNameApi::PlayedTime;

    explicit PlayLimits(Scope& app);

    PlayPermission CanPlay(std::optional<DateTime> now = {});
    PlayPermission CanPlayWithCADPA(std::optional<DateTime> now = {});
    PurchasePermission CanPurchase(float purchaseValue, bool showRealNameWindow);
    void AddPurchase(float purchaseValue, std::optional<DateTime> now = {});

    // Whether limits of play bind the player: a minor, or somebody unknown.
    bool AreBinding();

    // Called every few seconds, it adds up the play of those whom they bind.
    void CountPlay();
    void StopCounting(bool untilNow = false);

    // Nothing is counted while anyone pauses it, until he resumes it or ends.
    void PauseLogic(const Owner& by);
    void ResumeLogic(const Owner& by);
    bool IsPauseLogic() const;
    bool NeedUpdateLog = false;

    // Of the current account.
    Task<> SetPlayedTime(PlayReport report);
    Task<PlayReport> GetPlayedTime();
    Task<> GetHistoryPlayTimePurchaseData();             // The larger totals count.
    void KeepTotals();                                   // Fetches them once for each minor, however he has come.
    void ReportChild(std::optional<DateTime> now = {});  // Nothing for others.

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
    std::string _totalsOf;  // The account that they were fetched for.
};
