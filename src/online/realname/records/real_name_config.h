#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/record.h"
#include "engine/record/wire_json.h"
#include "engine/task/event.h"
#include "engine/time/date_time.h"

class KitLog;
class Scope;

enum class RealNameInfoFrom { Pandrel, Channel };
enum class RealNameVerifyType { NotCheck, ClientCheck, ServerCheck };

// Kinds of identification. Settings combine them as flags.
enum class IdentifyType { IdCard = 1, Passport = 2, EEP_HongKong_Macao = 4, BirthDay = 8, Outseas = 16 };

// The settings of the identity check and the limits for minors. Age ranges include fromAge, but not toAge.
struct RealNameConfig {
    struct PlayWindow {
        uint16_t fromAge = 0, toAge = 0;
        int dayofWeek = 0;  // 0 is Sunday.
        uint16_t fromHour = 0, toHour = 0;
        bool enable = false;
        RECORD(PlayWindow, Named(fromAge, "Item1"), Named(toAge, "Item2"), Named(dayofWeek, "Item3"),
               Named(fromHour, "Item4"), Named(toHour, "Item5"), Named(enable, "Item6"))
    };
    struct PurchaseBand {
        uint16_t fromAge = 0, toAge = 0, singleRecharge = 0;  // Amounts are in yuan.
        int cumulativeRecharge = 0;                           // Per month.
        bool enable = false;
        RECORD(PurchaseBand, Named(fromAge, "Item1"), Named(toAge, "Item2"), Named(singleRecharge, "Item3"),
               Named(cumulativeRecharge, "Item4"), Named(enable, "Item5"))
    };
    struct Holiday {
        DateTimeOffset dateTime;  // The first day's midnight. The time zone is ignored.
        uint16_t days = 0;
        RECORD(Holiday, Named(dateTime, "Item1"), Named(days, "Item2"))
    };
    struct Upload {
        bool need = false;
        int intervalMinute = 5;
        RECORD(Upload, Named(need, "Item1"), Named(intervalMinute, "Item2"))
    };
    struct RemindMark {
        int remindMinutes = 0;
        bool enable = false;
        RECORD(RemindMark, Named(remindMinutes, "Item1"), Named(enable, "Item2"))
    };
    struct Threshold {
        std::string tag;
        int maxCount = 0;
        RECORD(Threshold, Named(tag, "Item1"), Named(maxCount, "Item2"))
    };
    struct HeartBeat {
        bool needHeartBeat = true;
        int intervalMinute = 5;
        RECORD(HeartBeat, Named(needHeartBeat, "Item1"), Named(intervalMinute, "Item2"))
    };
    struct CacheLimit {
        bool limit = false;
        int maxCacheDays = 0;
        RECORD(CacheLimit, Named(limit, "Item1"), Named(maxCacheDays, "Item2"))
    };

    uint16_t AgeOfAdult = 18;
    uint16_t AgeOfCADPA = 8;  // The game's age rating.
    ::RealNameInfoFrom RealNameInfoFrom{};
    bool IsOpenRealNameTotalFunction = false;
    bool IsOpenCADPALimit = false;
    bool IsOpenPlayTimeAddition = false;
    ::RealNameVerifyType RealNameVerifyType{};
    bool IsAdditionForceQuit = false;
    bool CanChildrenPay = true;
    bool LimitChildrenPlay = true;
    std::vector<PlayWindow> ChildrenPlayDayLimit;
    std::vector<PurchaseBand> ChildrenPurchaseLimit;
    Upload ChildrenAdditionUploadData;
    bool IsNeedFetchServerChildrenAdditionData = false;
    bool IsWeekendDayAsVocation = false;
    std::vector<Holiday> VocationDays;
    std::vector<DateTimeOffset> WorkingDays;  // Working days that fall on a weekend.
    std::string AdditionGotoSceneName;
    std::string DefaultRealNameSvr;
    std::vector<RemindMark> RemindMinutes;
    std::string PolicyUrl = "https://www.nppa.gov.cn/nppa/contents/279/74483.shtml";
    std::string PolicyUrlExtra = "https://www.nppa.gov.cn/nppa/contents/279/98792.shtml";
    bool OpenDebugWindow = false;
    bool IsShowCountDown = false;
    bool CanChannelPullRealNameWindow = false;
    bool CanChannelChangeRealName = false;
    bool IsSavePlayerBirthSingle = false;
    bool IsSavePlayTimePurchaseSingle = false;
    int SupportIdentifyType = 0;
    Threshold LocalCheckThreshold;
    int ServerCheckMaxChangeCount = 0;
    bool NeedRequestRealNameOnInit = false;
    bool UseMaxCacheAge = false;
    bool IsSolveDeviceWithAccountCopy = false;
    int ChannelChildDefaultAge = 16;
    HeartBeat HeartBeatData;
    int PendingRequestInterval = 5;  // In minutes.
    bool CanPendingPay = false;
    bool CanPendingPlay = true;
    bool UseChannelTime = false;
    bool LimitRealNameDataCopy = true;
    CacheLimit LimitPlayerBirthDataMaxCache;
    bool CanPendingChangeRealName = true;
    bool CanAdultChangeRealName = false;
    bool CanChangeRealName = false;
    bool CanRefreshRealNameByInfoView = false;
    bool CanClearCacheByInfoView = false;

    RECORD(RealNameConfig, AgeOfAdult, AgeOfCADPA, RealNameInfoFrom, IsOpenRealNameTotalFunction, IsOpenCADPALimit,
           IsOpenPlayTimeAddition, RealNameVerifyType, IsAdditionForceQuit, CanChildrenPay, LimitChildrenPlay,
           ChildrenPlayDayLimit, ChildrenPurchaseLimit, ChildrenAdditionUploadData,
           IsNeedFetchServerChildrenAdditionData, IsWeekendDayAsVocation, VocationDays, WorkingDays,
           AdditionGotoSceneName, DefaultRealNameSvr, RemindMinutes, PolicyUrl, PolicyUrlExtra, OpenDebugWindow,
           IsShowCountDown, CanChannelPullRealNameWindow, CanChannelChangeRealName, IsSavePlayerBirthSingle,
           IsSavePlayTimePurchaseSingle, SupportIdentifyType, LocalCheckThreshold, ServerCheckMaxChangeCount,
           NeedRequestRealNameOnInit, UseMaxCacheAge, IsSolveDeviceWithAccountCopy, ChannelChildDefaultAge,
           HeartBeatData, PendingRequestInterval, CanPendingPay, CanPendingPlay, UseChannelTime, LimitRealNameDataCopy,
           LimitPlayerBirthDataMaxCache, CanPendingChangeRealName, CanAdultChangeRealName, CanChangeRealName,
           CanRefreshRealNameByInfoView, CanClearCacheByInfoView)
};

// Holds the current settings. Don't keep references to them, because they are replaced as a whole.
class RealNameSettings {
public:
    explicit RealNameSettings(Scope& app);

    // Whether the identity check is on.
    bool IsOn() const { return _config && _config->IsOpenRealNameTotalFunction; }

    // If there are no settings, logs an error and returns the default settings.
    const RealNameConfig& Config();

    // Whether players enter their identities in the game. Otherwise, the app store provides them.
    bool HasOwnSource() { return Config().RealNameInfoFrom == RealNameInfoFrom::Pandrel; }

    // Replaces existing settings only with `force`.
    void SetConfig(RealNameConfig config, bool force = false);

    // Contains the holidays of 2022 and 2023 and the payment limits. The identity check is off.
    RealNameConfig GetDefaultConfig();
    Event<RealNameConfig*> OnGetDefaultConfig;  // Listeners may change the settings.

private:
    KitLog& _log;
    std::optional<RealNameConfig> _config;
};
