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

// A period in which a player played without a break.
struct PlayedTimeData {
    bool Alive = false;  // Whether it is still running.
    int64_t StartUnix = 0, EndUnix = 0;
    int64_t LaunchUnix = 0;  // When playing time was first counted after the game's start.

    bool IsCrossDay() const;
    int64_t TotalPlaySeconds() const;
    int64_t LastdayPlaySeconds() const;  // Only the seconds on the day when it ended.

    RECORD(PlayedTimeData, Alive, StartUnix, EndUnix, LaunchUnix)
};

struct PurchaseData {
    float PayTotalMount = 0;  // In yuan.
    int64_t PayUnix = 0;
    std::string ExtraData;
    RECORD(PurchaseData, PayTotalMount, PayUnix, ExtraData)
};

struct PlayTimePurchaseData {
    std::vector<PlayedTimeData> PlayedTime;  // A period that is still running is the last one.
    std::vector<PurchaseData> PurchaseDatas;
    RECORD(PlayTimePurchaseData, PlayedTime, PurchaseDatas)
};

namespace RealNameConst {

// Groups the sessions that began within `days` days after the first of their group.
std::vector<std::vector<PlayedTimeData>> Throttle(const std::vector<PlayedTimeData>& sessions, int days);

}  // namespace RealNameConst

// The playing times and purchases of the last 31 days. A missing time means now.
class PlayTimePurchaseDatas final : public RealNameRecords<PlayTimePurchaseData> {
public:
    using When = std::optional<DateTime>;

    explicit PlayTimePurchaseDatas(Scope& app);

    PlayTimePurchaseData& Data() override { return RecordOf(DataKey()); }
    std::string DataKey() const;

    // Starts or extends the running period. A worker thread writes this to the disk; all other changes are on the disk
    // when the call returns.
    void AddPlayTime(When now = {});
    void End(bool updateTime);
    void CutOffTime();

    // Ignores amounts that are not above 0.
    void AddPay(float amount, When now = {}) { AddPayWithExtra(amount, "", now); }
    void AddPayWithExtra(float amount, std::string extraData, When now = {});

    // Replace all known playing times or purchases with one total. Month 0 is the present month.
    void SetPlayTime(int64_t playSeconds, When startDate = {});
    void SetMonthPay(float pay, int month = 0);

    // Raise the known total for this month to `total`, or to the sum of this month's purchases in the list. Neither
    // function lowers the total.
    void RaiseMonthPay(float total);
    void RaiseMonthPay(const std::vector<PurchaseData>& purchases);

    int GetDailyPlayTime(When date = {});  // In seconds.
    float GetMonthPay(int month = 0);
    int64_t GetLastGameTime();  // The seconds played after the game's previous start.

    void RemoveOldData(const std::vector<std::string>& keys);  // Deletes all records except these and the current one.

    int64_t ThisTimeLaunchUnix = 0;  // When playing time was first counted after this start.

private:
    void OnLoaded(Map& records) override;
    void Join(PlayTimePurchaseData& learnt, const PlayTimePurchaseData& stored) override;

    PlayedTimeData* CurrectPlayTime();  // Null if none is running.
    void StartPlayTime(int64_t startUnix, int64_t endUnix);
    int64_t UnixOf(When time) const;

    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    KitLog& _log;
};
