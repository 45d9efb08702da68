/*
 * Records when a player has played and what was paid, and sums this up by day, month and launch.
 * AddPlayTime extends the running session or begins another, and End closes it; only the last
 * session of a record is ever treated as running. OnLoaded closes the sessions read from the file
 * and drops old entries, while Join puts stored entries before those recorded since. StoredText
 * writes the records as JSON, together with values calculated from the sessions.
 */
#include "online/realname/records/play_time_purchase_data.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "engine/base/scope.h"
#include "engine/time/time_util.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_data_save_path.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

constexpr int64_t SecondsOfADay = 86400;

DateTime DayOfPlay(int64_t unixSeconds) { return TimeUtil::StartOfDay(RealNameSundry::ToDateTime(unixSeconds)); }

std::chrono::year_month_day DateOfPlay(DateTime time) {
    return std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(time));
}

// A period of play as the file stores it. The fields below are calculated from those of PlayedTimeData.
struct StoredPlayedTime : PlayedTimeData {
    bool IsCrossDay = false;
    int64_t TotalPlaySeconds = 0, LastdayPlaySeconds = 0;
    RECORD_OF_BASE(StoredPlayedTime, PlayedTimeData, IsCrossDay, TotalPlaySeconds, LastdayPlaySeconds)
};

StoredPlayedTime StoredFormOf(const PlayedTimeData& session) {
    return {session, session.IsCrossDay(), session.TotalPlaySeconds(), session.LastdayPlaySeconds()};
}

struct StoredPlayAndPurchases {
    std::optional<StoredPlayedTime> CurrectPlayTime;
    std::vector<StoredPlayedTime> PlayedTime;
    std::vector<PurchaseData> PurchaseDatas;
    RECORD(StoredPlayAndPurchases, CurrectPlayTime, PlayedTime, PurchaseDatas)
};

std::string StoredText(PlayTimePurchaseDatas::Map& records) {
    OrderedMap<std::string, StoredPlayAndPurchases> stored;
    for (const auto& [key, record] : records) {
        StoredPlayAndPurchases& target = stored[key];
        for (const PlayedTimeData& session : record.PlayedTime) target.PlayedTime.push_back(StoredFormOf(session));
        // A session that is still running appears twice in the file: in the list and as
        // CurrectPlayTime.
        if (!record.PlayedTime.empty() && record.PlayedTime.back().Alive)
            target.CurrectPlayTime = target.PlayedTime.back();
        target.PurchaseDatas = record.PurchaseDatas;
    }
    return JsonHelper::ToJson(stored, true);
}

// Extends the session to `now`. Returns false if its end is more than 30 seconds away from `now`.
bool StretchPlay(PlayedTimeData& session, int64_t now) {
    constexpr int64_t LongestPause = 30;
    // The distance counts in both directions, so a clock that was set back far also ends the
    // session.
    if (std::abs(now - session.EndUnix) > LongestPause) return false;
    // The end never moves backwards. With an end of 1000, the time 1020 moves it to 1020, 980
    // leaves it at 1000, and 1031 is refused.
    session.EndUnix = std::max(session.EndUnix, now);
    return true;
}

void RemoveMaxSaveDayData(PlayTimePurchaseData& record, int64_t now) {
    // Long enough to keep an entry from the first of a month until that month is over: on January
    // 31 the limit falls on December 31. GetMonthPay needs this after a restart.
    constexpr int64_t MaxSaveDays = 31;
    const int64_t earliest = now - MaxSaveDays * SecondsOfADay;
    std::erase_if(record.PlayedTime, [&](const PlayedTimeData& session) { return session.StartUnix < earliest; });
    std::erase_if(record.PurchaseDatas, [&](const PurchaseData& purchase) { return purchase.PayUnix < earliest; });
}

// Puts the stored entries first. Keeps only those later entries that begin after the last stored one has ended.
template <typename Entry>
void PutBefore(const std::vector<Entry>& stored, std::vector<Entry>& later, int64_t Entry::*start,
               int64_t Entry::*end) {
    if (stored.empty()) return;
    // If the last stored entry ends at 500, a later one that starts at 500 is dropped and one that
    // starts at 501 stays. This relies on the stored entries being in order of time.
    std::erase_if(later, [&](const Entry& entry) { return entry.*start <= stored.back().*end; });
    later.insert(later.begin(), stored.begin(), stored.end());
}

// Ends all sessions, because they ended with the game. Then removes old entries.
void FixRemoveOldData(PlayTimePurchaseData& record, int64_t now) {
    std::vector<PlayedTimeData>& sessions = record.PlayedTime;
    // A session left alive could be continued by AddPlayTime after a quick restart, and the new
    // time would count for the old launch.
    for (PlayedTimeData& session : sessions) session.Alive = false;
    // Goes backwards, so that erasing does not shift the places still to be visited. Stops at
    // place 1: the first session stays even if it has no length.
    for (size_t place = sessions.size(); place-- > 1;) {
        if (sessions[place].StartUnix == sessions[place].EndUnix) sessions.erase(sessions.begin() + ptrdiff_t(place));
    }
    RemoveMaxSaveDayData(record, now);
}

}  // namespace

bool PlayedTimeData::IsCrossDay() const { return DayOfPlay(EndUnix) > DayOfPlay(StartUnix); }

int64_t PlayedTimeData::TotalPlaySeconds() const { return EndUnix > StartUnix ? EndUnix - StartUnix : 0; }

int64_t PlayedTimeData::LastdayPlaySeconds() const {
    // A session from 23:50 to 00:20 gives 1200 seconds here, while TotalPlaySeconds gives 1800.
    return IsCrossDay() ? EndUnix - RealNameSundry::Unix(DayOfPlay(EndUnix)) : TotalPlaySeconds();
}

std::vector<std::vector<PlayedTimeData>> RealNameConst::Throttle(const std::vector<PlayedTimeData>& sessions,
                                                                 int days) {
    std::vector<std::vector<PlayedTimeData>> groups;
    for (const PlayedTimeData& session : sessions) {
        // The distance is measured from the first session of the group, not from the previous one.
        // With one day, starts at 0, 50000 and 86400 share a group, and 86401 begins the next. The
        // sessions must be in order of their start.
        if (groups.empty() || session.StartUnix - groups.back().front().StartUnix > days * SecondsOfADay)
            groups.emplace_back();
        groups.back().push_back(session);
    }
    return groups;
}

PlayTimePurchaseDatas::PlayTimePurchaseDatas(Scope& app)
    : RealNameRecords(app, app.Get<RealNameDataSavePath>().PlayTimePurchaseDataPath() / "PlayTimePurchaseDatas.json",
                      StoredText),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()),
      _log(app.Get<KitLog>()) {}

void PlayTimePurchaseDatas::OnLoaded(Map& records) {
    for (auto& [key, record] : records) FixRemoveOldData(record, _sundry.NowUnix());
}

void PlayTimePurchaseDatas::Join(PlayTimePurchaseData& learnt, const PlayTimePurchaseData& stored) {
    PutBefore(stored.PlayedTime, learnt.PlayedTime, &PlayedTimeData::StartUnix, &PlayedTimeData::EndUnix);
    // A purchase is a moment, so PayUnix serves as both start and end. A purchase in the same
    // second as the last stored one is therefore dropped.
    PutBefore(stored.PurchaseDatas, learnt.PurchaseDatas, &PurchaseData::PayUnix, &PurchaseData::PayUnix);
}

int64_t PlayTimePurchaseDatas::UnixOf(When time) const { return RealNameSundry::Unix(time.value_or(_sundry.Now())); }

std::string PlayTimePurchaseDatas::DataKey() const {
    // With the single record, the accounts on this device share their playing time and purchases.
    return _settings.Config().IsSavePlayTimePurchaseSingle ? "DefaultPlayTimePurchaseData" : _sundry.AccountId().id;
}

// The pointer leads into the vector of sessions, so it must not be used after a session has been
// added or the list cleared.
PlayedTimeData* PlayTimePurchaseDatas::CurrectPlayTime() {
    std::vector<PlayedTimeData>& sessions = Data().PlayedTime;
    return !sessions.empty() && sessions.back().Alive ? &sessions.back() : nullptr;
}

void PlayTimePurchaseDatas::StartPlayTime(int64_t startUnix, int64_t endUnix) {
    // Set by the first session of this run and then kept, so that later sessions carry the same
    // launch. GetLastGameTime groups them by it; 0 means that no session has begun yet.
    if (ThisTimeLaunchUnix == 0) ThisTimeLaunchUnix = endUnix;
    Data().PlayedTime.push_back({true, startUnix, endUnix, ThisTimeLaunchUnix});
}

void PlayTimePurchaseDatas::AddPlayTime(When now) {
    const int64_t time = UnixOf(now);
    PlayedTimeData* running = CurrectPlayTime();
    // After a pause of more than 30 seconds, a new session of no length begins at `time`, so the
    // pause itself is not counted.
    if (!running || !StretchPlay(*running, time)) {
        // Must happen before StartPlayTime, which may move the sessions in memory and leave
        // `running` dangling.
        if (running) running->Alive = false;
        StartPlayTime(time, time);
    }
    SaveSoon();
}

void PlayTimePurchaseDatas::End(bool updateTime) {
    if (PlayedTimeData* running = CurrectPlayTime()) {
        running->Alive = false;
        // Adds the time since the last AddPlayTime, if that was at most 30 seconds ago. Otherwise
        // the session keeps its old end.
        if (updateTime) StretchPlay(*running, _sundry.NowUnix());
    }
    _log.Log("PlayTimePurchaseData End");
    Save();
}

void PlayTimePurchaseDatas::CutOffTime() {
    _log.Log("CutOffTime");
    End(false);
}

void PlayTimePurchaseDatas::AddPayWithExtra(float amount, std::string extraData, When now) {
    const int64_t time = UnixOf(now);
    _log.Log(fmt::format("PlayTimePurchaseData AddPay {},{}", time, amount));
    // A NaN that got into the list would make the month's total NaN as well, and comparisons with
    // the caps would fail.
    if (!std::isfinite(amount) || amount <= 0) return _log.LogError("A purchase costs more than nothing");
    Data().PurchaseDatas.push_back({amount, time, std::move(extraData)});
    Save();
}

void PlayTimePurchaseDatas::SetPlayTime(int64_t playSeconds, When startDate) {
    // Despite the parameter's name, this is the end of the session: 3600 seconds with the time
    // 10000 give a session from 6400 to 10000. It replaces all earlier sessions and is alive, so
    // AddPlayTime can continue it.
    const int64_t end = UnixOf(startDate);
    Data().PlayedTime.clear();
    StartPlayTime(end - playSeconds, end);
    Save();
}

void PlayTimePurchaseDatas::SetMonthPay(float pay, int month) {
    const std::chrono::year_month_day today = DateOfPlay(_sundry.Now());
    const DateTime start = MakeDateTime(int(today.year()), month == 0 ? unsigned(today.month()) : unsigned(month), 1);
    // One entry on the first of the month replaces the whole list, including purchases of other
    // months and their extra data. Negative and non-finite amounts become 0.
    Data().PurchaseDatas = {{std::isfinite(pay) ? std::max(pay, 0.0f) : 0, RealNameSundry::Unix(start), ""}};
    Save();
}

void PlayTimePurchaseDatas::RaiseMonthPay(float total) {
    // A total that is not higher changes nothing, so the single purchases recorded here are kept.
    if (std::isfinite(total) && total > GetMonthPay()) SetMonthPay(total);
}

void PlayTimePurchaseDatas::RaiseMonthPay(const std::vector<PurchaseData>& purchases) {
    const auto monthOf = [](DateTime time) {
        const std::chrono::year_month_day date = DateOfPlay(time);
        // Includes the year, so that purchases from the same month of another year are left out.
        return date.year() / date.month();
    };
    float total = 0;
    for (const PurchaseData& purchase : purchases) {
        if (monthOf(RealNameSundry::ToDateTime(purchase.PayUnix)) == monthOf(_sundry.Now()))
            total += purchase.PayTotalMount;
    }
    RaiseMonthPay(total);
}

int PlayTimePurchaseDatas::GetDailyPlayTime(When date) {
    const DateTime day = TimeUtil::StartOfDay(date.value_or(_sundry.Now()));
    int64_t seconds = 0;
    for (const PlayedTimeData& session : Data().PlayedTime) {
        // A session counts for the day on which it ended, with its seconds since that day's
        // midnight if it began earlier.
        if (DayOfPlay(session.EndUnix) == day) seconds += session.LastdayPlaySeconds();
    }
    // Overlapping sessions could add up to more than a day; the cap also keeps the value within
    // the range of int.
    return int(std::min(seconds, SecondsOfADay));
}

float PlayTimePurchaseDatas::GetMonthPay(int month) {
    const std::chrono::month wanted = month == 0 ? DateOfPlay(_sundry.Now()).month() : std::chrono::month(month);
    float total = 0;
    for (const PurchaseData& purchase : Data().PurchaseDatas) {
        if (DateOfPlay(RealNameSundry::ToDateTime(purchase.PayUnix)).month() == wanted) total += purchase.PayTotalMount;
    }
    return total;
}

int64_t PlayTimePurchaseDatas::GetLastGameTime() {
    OrderedMap<int64_t, int64_t> secondsByLaunch;
    for (const PlayedTimeData& session : Data().PlayedTime)
        secondsByLaunch[session.LaunchUnix] += session.TotalPlaySeconds();
    std::vector<int64_t> seconds;
    for (const auto& [launch, total] : secondsByLaunch) seconds.push_back(total);
    // Once this run has a session, the last total is its own and is skipped. With totals of 600,
    // 900 and 300, the result is then 900; before the first session it is 300. Without an earlier
    // launch it is 0.
    const size_t newer = ThisTimeLaunchUnix == 0 ? 0 : 1;
    return seconds.size() > newer ? seconds[seconds.size() - 1 - newer] : 0;
}

void PlayTimePurchaseDatas::RemoveOldData(const std::vector<std::string>& keys) {
    const std::string inUse = DataKey();
    Map& records = Records();
    for (auto& [key, record] : records) {
        // The record in use stays even if `keys` does not name it. The key is copied because it
        // belongs to the entry being removed.
        if (key != inUse && std::ranges::find(keys, key) == keys.end()) records.Remove(std::string(key));
    }
    Save();
}
