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

// Decides whether the current player may play and pay, and counts his playing time and payments. Also reports a minor's
// totals to the server.
class PlayLimits : public Owner {
public:
    using PlayReport = RealNameApi::PlayedTime;

    explicit PlayLimits(Scope& app);

    PlayPermission CanPlay(std::optional<DateTime> now = {});
    PlayPermission CanPlayWithCADPA(std::optional<DateTime> now = {});
    PurchasePermission CanPurchase(float purchaseValue, bool showRealNameWindow);
    void AddPurchase(float purchaseValue, std::optional<DateTime> now = {});

    // Whether the playing limits apply to the player. They do for minors and for players without an identity.
    bool AreBinding();

    // Called every few seconds. Adds up the playing time if the limits apply.
    void CountPlay();
    void StopCounting(bool untilNow = false);

    // No playing time is counted during a pause, which ends when its owner resumes or is destroyed.
    void PauseLogic(const Owner& by);
    void ResumeLogic(const Owner& by);
    bool IsPauseLogic() const;
    bool NeedUpdateLog = false;

    // Send and fetch the totals of the current account.
    Task<> SetPlayedTime(PlayReport report);
    Task<PlayReport> GetPlayedTime();
    Task<> GetHistoryPlayTimePurchaseData();  // Fetches a minor's totals. Each replaces the local one if it is larger.
    void KeepTotals();                        // Fetches a minor's totals if the account has changed.
    void ReportChild(std::optional<DateTime> now = {});  // Does nothing for players who are not minors.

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
    std::string _totalsOf;  // The account whose totals were fetched.
};
