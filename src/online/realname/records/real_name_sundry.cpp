/*
 * Works out the account, the time, the holidays, the age and the validity of card numbers for the
 * identity check. DateTime values here hold the wall time at UTC+8, so they must pass through Unix
 * before they are compared with Unix seconds. Now feeds both IsVacation and GetAge, so setting
 * `fixedNow` moves them together. The settings are read again at each call, while AccountId keeps
 * its last answer to notice a switch.
 */
#include "online/realname/records/real_name_sundry.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/net/time_fixer.h"
#include "online/realname/records/id_card.h"
#include "online/realname/records/real_name_config.h"

namespace {

namespace chrono = std::chrono;

constexpr chrono::hours LimitsZone{8};  // Relative to UTC.

// Whether the time is in the period that begins at `start`. Includes both ends.
bool LiesWithinDays(DateTime time, const DateTimeOffset& start, int days) {
    // With both ends included, 3 days from midnight on 1 May last up to and including 00:00 on 4
    // May.
    return time >= start.Local() && time - start.Local() <= chrono::days(days);
}

}  // namespace

RealNameSundry::RealNameSundry(Scope& app)
    : _clock(app.Get<TimeFixer>()),
      _data(app.Get<DataHelper>()),
      _settings(app.Get<RealNameSettings>()),
      _host(app.Get<RealNameHost>()),
      _common(app.Get<CommonAgent>()),
      _log(app.Get<KitLog>()) {}

DateTime RealNameSundry::Now() const {
    return fixedNow.value_or(DateTime(_clock.Time().utc.time_since_epoch() + LimitsZone));
}

int64_t RealNameSundry::Unix(DateTime time) {
    // Floors, because a plain cast would round fractions before 1970 towards the later second.
    // Local 08:00 on 1 January 1970 gives 0, and local midnight on that day gives -28800.
    return chrono::floor<chrono::seconds>(time.time_since_epoch() - LimitsZone).count();
}

DateTime RealNameSundry::ToDateTime(int64_t unixSeconds) {
    return DateTime(DateTimeOffset::FromUnixSeconds(unixSeconds).utc.time_since_epoch() + LimitsZone);
}

RealNameAccount RealNameSundry::AccountId() {
    const RealNameWrapper& player = _host.Wrapper();
    RealNameAccount account{AccountFrom::DeviceId, ""};
    if (_settings.Config().RealNameInfoFrom == RealNameInfoFrom::Channel) {
        account = {AccountFrom::ChannelUid, player.ChannelName_ChannelUid()};
    } else if (player.PandrelAccountHasLogin()) {
        account = {AccountFrom::PandrelUid, player.Uid()};
    } else {
        account.id = _common.Wrapper().ChannelName_DeviceId();
    }
    // Stores the new account before raising the event, so a handler that calls AccountId finds no
    // further change. The first call finds a default account here and raises nothing.
    const RealNameAccount before = std::exchange(_lastAccount, account);
    if (before != RealNameAccount() && before != account) _host.OnSwitchAccount.Raise({before, account});
    return account;
}

int RealNameSundry::LocalCheckChangedCount() const { return _data.GetInt(_settings.Config().LocalCheckThreshold.tag); }

void RealNameSundry::SetLocalCheckChangedCount(int count) {
    _data.SetInt(_settings.Config().LocalCheckThreshold.tag, count);
}

bool RealNameSundry::IsVacation() const {
    const DateTime now = Now();
    // The order sets the priority: a listed holiday wins over a listed working day, which in turn
    // wins over the weekend.
    if (IsVacationSpecial(now)) return true;
    if (IsWorkdaySpecial(now) || !_settings.Config().IsWeekendDayAsVocation) return false;
    const chrono::weekday day{chrono::floor<chrono::days>(now)};
    return day == chrono::Saturday || day == chrono::Sunday;
}

bool RealNameSundry::IsVacationSpecial(DateTime time) const {
    return std::ranges::any_of(_settings.Config().VocationDays, [&](const RealNameConfig::Holiday& holiday) {
        return LiesWithinDays(time, holiday.dateTime, holiday.days);
    });
}

bool RealNameSundry::IsWorkdaySpecial(DateTime time) const {
    return std::ranges::any_of(_settings.Config().WorkingDays,
                               [&](const DateTimeOffset& day) { return LiesWithinDays(time, day, 1); });
}

int RealNameSundry::GetAge(DateTime birth) const {
    const auto dateOf = [](DateTime time) { return chrono::year_month_day(chrono::floor<chrono::days>(time)); };
    const chrono::year_month_day today = dateOf(Now()), born = dateOf(birth);
    // Compares month and day as a pair. For a birth on 20 May 2010, 19 May 2024 gives 2024 - 2010
    // - 1 = 13, and the next day gives 14. A birth in the future gives 0.
    const bool hadBirthday = std::pair(today.month(), today.day()) >= std::pair(born.month(), born.day());
    return std::max(0, int(today.year()) - int(born.year()) - (hadBirthday ? 0 : 1));
}

std::string RealNameSundry::CheckIdCardForm(std::string_view id) const {
    if (!NeedConfirmIdCardLocal) return "";
    if (id.size() == 18) return CheckIDCard18(id);
    if (id.size() == 15) return CheckIDCard15(id);
    _log.Log("[实名认证]身份证长度错误");
    return "身份证长度错误";
}

std::string RealNameSundry::CheckIDCard18(std::string_view id) const {
    return Judge("[实名认证][18位身份证格式校验]", IdCard::ProblemOf18(id));
}

std::string RealNameSundry::CheckIDCard15(std::string_view id) const {
    return Judge("[实名认证][15位身份证格式校验]", IdCard::ProblemOf15(id));
}

// The exact problem goes only to the log. The caller gets one general message for every kind of
// bad number.
std::string RealNameSundry::Judge(std::string_view check, std::string_view problem) const {
    if (problem.empty()) return "";
    _log.Log(fmt::format("{}{}", check, problem));
    return "身份证格式错误";
}

std::optional<int64_t> RealNameSundry::GetIDCardBirthUnix(std::string_view id) const {
    // While NeedConfirmIdCardLocal is false this accepts any text, so BirthOf must still be able
    // to find no date.
    if (!CheckIdCardForm(id).empty()) return std::nullopt;
    const std::optional<DateTime> birth = IdCard::BirthOf(id);
    if (!birth) return std::nullopt;
    return Unix(*birth);
}
