#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/record.h"
#include "engine/time/date_time.h"
#include "online/realname/records/real_name_records.h"

class KitLog;
class RealNameSettings;
class RealNameSundry;
class Scope;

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

namespace RealNameConst {

// Groups of sessions that began within so many days after the first of their group.
std::vector<std::vector<PlayedTimeData>> Throttle(const std::vector<PlayedTimeData>& sessions, int days);

}  // namespace RealNameConst

// The play and the purchases of the last 31 days. A moment that is left out is now.
class PlayTimePurchaseDatas final : public RealNameRecords<PlayTimePurchaseData> {
public:
    using When = std::optional<DateTime>;

    explicit PlayTimePurchaseDatas(Scope& app);

    PlayTimePurchaseData& Data() override { return RecordOf(DataKey()); }
    std::string DataKey() const;

    // Starts or stretches the running time, and leaves it to a worker to write that. All other changes are on the disk
    // when they return.
    void AddPlayTime(When now = {});
    void End(bool updateTime);
    void CutOffTime();

    // Refuses what is not above 0.
    void AddPay(float amount, When now = {}) { AddPayWithExtra(amount, "", now); }
    void AddPayWithExtra(float amount, std::string extraData, When now = {});

    // Replace what is known by a total that somebody else has counted. Month 0 is this one.
    void SetPlayTime(int64_t playSeconds, When startDate = {});
    void SetMonthPay(float pay, int month = 0);

    // What somebody else knows of this month's purchases. The larger total counts.
    void RaiseMonthPay(float total);
    void RaiseMonthPay(const std::vector<PurchaseData>& purchases);

    int GetDailyPlayTime(When date = {});  // In seconds.
    float GetMonthPay(int month = 0);
    int64_t GetLastGameTime();  // What was played after the game's previous start.

    void RemoveOldData(const std::vector<std::string>& keys);  // All but these, and the one in use.

    int64_t ThisTimeLaunchUnix = 0;  // When play was first counted after this start.

private:
    void OnLoaded(Map& records) override;
    void Join(PlayTimePurchaseData& learnt, const PlayTimePurchaseData& stored) override;

    PlayedTimeData* CurrectPlayTime();  // Null when none is running.
    void StartPlayTime(int64_t startUnix, int64_t endUnix);
    int64_t UnixOf(When time) const;

    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    KitLog& _log;
};
