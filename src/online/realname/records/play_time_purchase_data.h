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

// A period of play.
struct PlayedTimeData {
    bool Alive = false;  // Whether this period of play is still running.
    int64_t StartUnix = 0, EndUnix = 0;
    int64_t LaunchUnix = 0;  // Identifies the run of the game, by the time when it first counted playing time.

    bool IsCrossDay() const;
    int64_t TotalPlaySeconds() const;
    int64_t LastdayPlaySeconds() const;  // Only the seconds on the last day of this period of play.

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

// Groups the sessions by time. A group contains all that began up to `days` days after its first session.
std::vector<std::vector<PlayedTimeData>> Throttle(const std::vector<PlayedTimeData>& sessions, int days);

}  // namespace RealNameConst

// The playing times and purchases. Entries older than 31 days are removed when the file is read.
// An empty `When` means now.
class PlayTimePurchaseDatas final : public RealNameRecords<PlayTimePurchaseData> {
public:
    using When = std::optional<DateTime>;

    explicit PlayTimePurchaseDatas(Scope& app);

    PlayTimePurchaseData& Data() override { return RecordOf(DataKey()); }
    std::string DataKey() const;

    // AddPlayTime extends the running period, or starts a new one. The other two end it.
    void AddPlayTime(When now = {});
    void End(bool updateTime);
    void CutOffTime();

    // Ignores amounts that are not above 0.
    void AddPay(float amount, When now = {}) { AddPayWithExtra(amount, "", now); }
    void AddPayWithExtra(float amount, std::string extraData, When now = {});

    // Replaces the playing times in the current record with a single period.
    void SetPlayTime(int64_t playSeconds, When startDate = {});
    // Replaces the purchases in the current record with a single one. `month` is 1 for January, or 0 for this month.
    void SetMonthPay(float pay, int month = 0);

    // Calls SetMonthPay if `total` is higher than the known total of this month.
    void RaiseMonthPay(float total);
    void RaiseMonthPay(const std::vector<PurchaseData>& purchases);  // Uses the sum of this month's purchases.

    int GetDailyPlayTime(When date = {});  // In seconds.
    float GetMonthPay(int month = 0);
    int64_t GetLastGameTime();  // The seconds played in the last recorded run of the game before this one.

    void RemoveOldData(const std::vector<std::string>& keys);  // Keeps only the current record and those in `keys`.

    int64_t ThisTimeLaunchUnix = 0;  // When playing time was first counted in this run of the game.

private:
    void OnLoaded(Map& records) override;
    void Join(PlayTimePurchaseData& learnt, const PlayTimePurchaseData& stored) override;

    PlayedTimeData* CurrectPlayTime();  // Null if no period is running.
    void StartPlayTime(int64_t startUnix, int64_t endUnix);
    int64_t UnixOf(When time) const;

    RealNameSettings& _settings;
    RealNameSundry& _sundry;
    KitLog& _log;
};
