/*
 * Combines the switches in the settings with PlayRules to answer questions about playing and
 * paying, and keeps a minor's local totals in line with the server's. CanPlay does more than
 * answer: at intervals it also sends and fetches those totals. It waits for neither, so its answer
 * rests on the local records. The coroutines note the account before they wait for the network,
 * because the player may switch accounts meanwhile. With IsOpenRealNameTotalFunction off, playing
 * and paying are allowed and no playing time is counted.
 */
#include "online/realname/engine/play_limits.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <limits>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"
#include "engine/time/time_util.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/engine/real_name_messages.h"
#include "online/realname/engine/real_name_servers.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

constexpr const char* ChildrenLastReportPlayTimeUnix = "ChildrenLastReportPlayTimeUnix";
constexpr int ReportTries = 2;

// Whether the day, counted from the start of 2000, is in the month of `now`.
bool IsDayOfMonth(int day, DateTime now) {
    using namespace std::chrono;
    const year_month_day today(floor<days>(now));
    // The first day belongs to the range, the first of the next month does not. Adding a month to
    // day 1 gives a valid date in any month. For a `now` in February 2024, days 8797 to 8825
    // match, with 1 January 2000 as day 0.
    const local_days first = local_days(today.year() / today.month() / 1);
    const local_days next = local_days(today.year() / today.month() / 1 + months(1));
    return day >= TimeUtil::Subtract2000_01_01Day(first) && day < TimeUtil::Subtract2000_01_01Day(next);
}

}  // namespace

PlayLimits::PlayLimits(Scope& app)
    : _identities(app.Get<PlayerBirthNameDatas>()),
      _history(app.Get<PlayTimePurchaseDatas>()),
      _rules(app.Get<PlayRules>()),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()),
      _servers(app.Get<RealNameServers>()),
      _api(app.Get<RealNameApi>()),
      _messages(app.Get<RealNameMessages>()),
      _windows(app.Get<RealNameUiUtil>()),
      _data(app.Get<DataHelper>()),
      _log(app.Get<KitLog>()) {}

PlayPermission PlayLimits::CanPlay(std::optional<DateTime> now) {
    if (!_settings.Config().IsOpenRealNameTotalFunction)
        return {true, _messages.Text("realname/time_not_use_up", "可继续游玩"), 86400};
    const DateTime moment = now.value_or(_sundry.Now());
    ReportPlayingChild(moment);
    return _rules.CanPlay(moment);
}

// Refuses only verified players below the age. With AgeOfCADPA at 12, a verified player of 11 is
// refused with "12+" in the message, while one of 12 goes on to CanPlay.
PlayPermission PlayLimits::CanPlayWithCADPA(std::optional<DateTime> now) {
    const RealNameConfig& config = _settings.Config();
    if (!config.IsOpenRealNameTotalFunction || !config.IsOpenCADPALimit || !_identities.IsVerified() ||
        _identities.Age() >= config.AgeOfCADPA)
        return CanPlay(now);
    return {false, _messages.Text("realname/CADPA_verify_limit_content",
                                  "因为本游戏适龄年龄为{0},实名信息不满足适龄年龄,无法游玩该游戏",
                                  {std::to_string(config.AgeOfCADPA) + "+"})};
}

PurchasePermission PlayLimits::CanPurchase(float purchaseValue, bool showRealNameWindow) {
    if (!_settings.Config().IsOpenRealNameTotalFunction)
        return {true, _messages.Text("realname/allow_purchase", "可支付"), std::numeric_limits<float>::max()};
    PurchasePermission answer = _rules.CanPurchase(purchaseValue);
    if (answer.allowed || !showRealNameWindow) return answer;

    const bool canVerify = _settings.HasOwnSource();
    // The identity window opens before the purchase message, and only for a player who is neither
    // verified nor pending.
    if (canVerify && !_identities.IsVerified() && !_identities.IsPending()) _windows.ShowRealNameWindow("logic");
    _windows.ShowPurchaseAdditionWindow(answer.message);
    return answer;
}

void PlayLimits::AddPurchase(float purchaseValue, std::optional<DateTime> now) {
    // NaN fails every comparison, so `<= 0` alone would let it through, and NaN or infinity would
    // spoil any sum it is added to.
    if (!std::isfinite(purchaseValue) || purchaseValue <= 0) return;
    _history.AddPay(purchaseValue, now);
    ReportChild(now);
}

bool PlayLimits::AreBinding() {
    const RealNameConfig& config = _settings.Config();
    return config.IsOpenRealNameTotalFunction && config.IsOpenPlayTimeAddition && !_identities.IsAdult();
}

void PlayLimits::CountPlay() {
    if (AreBinding() && !_settings.Config().UseChannelTime) _history.AddPlayTime();
}

void PlayLimits::StopCounting(bool untilNow) {
    if (AreBinding()) _history.End(untilNow);
}

void PlayLimits::PauseLogic(const Owner& by) {
    if (NeedUpdateLog) _log.Log("实名制暂停逻辑");
    // Only the first pause ends the count. This must be asked before `by` joins the list, or the
    // count would never be stopped.
    if (!IsPauseLogic()) StopCounting();
    std::erase_if(_pausedBy, [](const OwnerRef& owner) { return !owner.Alive(); });
    if (std::ranges::find(_pausedBy, OwnerRef(by)) == _pausedBy.end()) _pausedBy.emplace_back(by);
}

void PlayLimits::ResumeLogic(const Owner& by) {
    if (NeedUpdateLog) _log.Log("实名制继续逻辑");
    // If A and B both pause, A's resume leaves B in the list, and counting restarts only when B
    // resumes too. An owner that has not paused erases nothing and cannot start the count.
    if (std::erase(_pausedBy, OwnerRef(by)) > 0 && !IsPauseLogic()) CountPlay();
}

bool PlayLimits::IsPauseLogic() const { return std::ranges::any_of(_pausedBy, &OwnerRef::Alive); }

Task<> PlayLimits::SetPlayedTime(PlayReport report) {
    // Copied before the first wait, so that the report keeps its account even if the player
    // switches during Init.
    const std::string account = _sundry.AccountId().id;
    co_await _servers.Init();
    co_await _api.SetPlayedTime(account, report, nullptr, ReportTries);
    SetPlayTimePurchaseDataEvent.Raise(report);
}

Task<PlayLimits::PlayReport> PlayLimits::GetPlayedTime() {
    const std::string account = _sundry.AccountId().id;
    co_await _servers.Init();
    const PlayReport report = co_await _api.GetPlayedTime(account, nullptr, ReportTries);
    GetPlayTimePurchaseDataEvent.Raise(report);
    co_return report;
}

Task<> PlayLimits::GetHistoryPlayTimePurchaseData() {
    if (!IsReportedChild()) co_return;
    const RealNameAccount account = _sundry.AccountId();
    // Noted before the request, so that KeepTotals does not start a second one while this one is
    // under way.
    _totalsOf = account.id;
    const PlayReport report = co_await GetPlayedTime();
    // Drops the reply if the account changed during the wait or the player no longer counts as a
    // reported minor.
    if (!IsReportedChild() || _sundry.AccountId() != account) co_return;

    const DateTime now = _sundry.Now();
    const bool isToday = report.day == TimeUtil::Subtract2000_01_01Day(now),
               isThisMonth = IsDayOfMonth(report.day, now);
    const int played = _history.GetDailyPlayTime(now);
    const float paid = _history.GetMonthPay();
    _log.Log(fmt::format("未成年曾经上报的实名数据是否是同一天 {} 本地时长缓存{}， 是否是同一个月 {} 本地支付缓存{}",
                         isToday, played, isThisMonth, paid));
    // Playing time is compared by day and payments by month, so yesterday's report can still raise
    // the payments. A report of 3600 seconds for today raises a local 3000 but leaves 4000 alone.
    if (isToday && played < report.playedSeconds) _history.SetPlayTime(report.playedSeconds);
    if (isThisMonth) _history.RaiseMonthPay(report.purchaseAmount);
}

void PlayLimits::KeepTotals() {
    // For a player who is not a reported minor _totalsOf stays unchanged, so later calls ask again
    // and the fetch starts once he is found to be one.
    if (_sundry.AccountId().id != _totalsOf) GetHistoryPlayTimePurchaseData();
}

void PlayLimits::ReportChild(std::optional<DateTime> now) {
    if (!IsReportedChild()) return;
    const int day = TimeUtil::Subtract2000_01_01Day(now.value_or(_sundry.Now()));
    SetPlayedTime({day, _history.GetDailyPlayTime(now), _history.GetMonthPay()});
}

bool PlayLimits::IsReportedChild() {
    const RealNameConfig& config = _settings.Config();
    return config.IsOpenRealNameTotalFunction && config.ChildrenAdditionUploadData.need &&
           _identities.PlayerType() == PlayerType::Children;
}

void PlayLimits::ReportPlayingChild(DateTime now) {
    const RealNameConfig& config = _settings.Config();
    const bool mayPlay = config.CanPendingPlay || !_identities.IsPending();
    if (!config.IsOpenPlayTimeAddition || !mayPlay || !IsReportedChild() || _history.GetDailyPlayTime() == 0) return;

    int64_t lastReport = 0;
    TypeParse::TryParse(_data.GetString(ChildrenLastReportPlayTimeUnix), lastReport);
    const int64_t unixNow = RealNameSundry::Unix(now), passed = unixNow - lastReport;
    // With intervalMinute at 5, a call after 299 seconds returns and one after 300 reports. A
    // negative value means that the clock was set back; without the first check, reports would
    // stop until it caught up.
    if (passed >= 0 && passed < config.ChildrenAdditionUploadData.intervalMinute * 60) return;
    // Saved before sending, so that further CanPlay calls during the request do not send again.
    _data.SetString(ChildrenLastReportPlayTimeUnix, std::to_string(unixNow));
    ReportChild(now);
    GetHistoryPlayTimePurchaseData();  // Another device may have reported more playing time.
}
