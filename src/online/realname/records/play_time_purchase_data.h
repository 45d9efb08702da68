#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/containers/ordered_map.h"
#include "engine/record/record.h"
#include "engine/time/date_time.h"

class DataHelper;
class KitLog;
class RealNameSettings;
class RealNameSundry;

// A time without a break in which somebody played.
struct PlayedTimeData {
    bool Alive = false;  // It is still running.
    int64_t StartUnix = 0, EndUnix = 0;
    int64_t LaunchUnix = 0;  // When the game had been started.

    bool IsCrossDay() const;
    int64_t TotalPlaySeconds() const;
    int64_t LastdayPlaySeconds() const;  // Those of the day on which it ended.

    RECORD(PlayedTimeData, Alive, StartUnix, EndUnix, LaunchUnix)
};

struct PurchaseData {
    float PayTotalMount = 0;  // In yuan.
    int64_t PayUnix = 0;
    std::string ExtraData;
    RECORD(PurchaseData, PayTotalMount, PayUnix, ExtraData)
};

// What the limits of minors are reckoned from.
struct PlayTimePurchaseData {
    std::vector<PlayedTimeData> PlayedTime;  // The running one is the last.
    std::vector<PurchaseData> PurchaseDatas;
    RECORD(PlayTimePurchaseData, PlayedTime, PurchaseDatas)
};

// The play and the purchases of the last 31 days, in a file of the game's private folder. A moment that is left out is
// now.
class PlayTimePurchaseDatas {
public:
    using Map = OrderedMap<std::string, PlayTimePurchaseData>;
    using When = std::optional<DateTime>;

    explicit PlayTimePurchaseDatas(Scope& app);

    // Starts or stretches the running time.
    void AddPlayTime(When now = {});
    void End(bool updateTime);
    void CutOffTime() { End(false); }

    void AddPay(float amount, When now = {}) { AddPayWithExtra(amount, "", now); }
    void AddPayWithExtra(float amount, std::string extraData, When now = {});

    // Replace what is known by a total that somebody else has counted. Month 0 is this one.
    void SetPlayTime(int64_t playSeconds, When startDate = {});
    void SetMonthPay(float pay, int month = 0);

    int GetDailyPlayTime(When date = {});  // In seconds.
    float GetMonthPay(int month = 0);
    int64_t GetLastGameTime();  // What was played after the game's previous start.

    // What has changed is on the disk when this returns. In between a worker writes it.
    void Save();
    void Clear();
    void RemoveOldData(const std::vector<std::string>& keys);  // All but these, and the one in use.

    PlayTimePurchaseData& Data();
    std::string DataKey() const;
    const Map& AllData();
    void SetAllData(Map records);
    std::string AllDataPath() const;

    int64_t ThisTimeLaunchUnix = 0;  // When play was first counted after this start.

private:
    Scope& _app;
    DataHelper& _files;
    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    KitLog& _log;
    bool _isLoaded = false;
    Map _records;
};
