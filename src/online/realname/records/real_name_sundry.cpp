#include "online/realname/records/real_name_sundry.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/net/time_fixer.h"
#include "online/realname/records/real_name_config.h"

namespace {

namespace chrono = std::chrono;

constexpr chrono::hours LimitsZone{8};  // Ahead of UTC.

constexpr std::string_view Provinces =
    "11x22x35x44x53x12x23x36x45x54x13x31x37x46x61x14x32x41x50x62x15x33x42x51x63x21x34x43x52x64x65x71x81x82x91";

bool AreDigits(std::string_view text) {
    return std::ranges::all_of(text, [](char each) { return each >= '0' && each <= '9'; });
}

int NumberOf(std::string_view digits) {
    int number = 0;
    for (const char digit : digits) number = number * 10 + (digit - '0');
    return number;
}

// The midnight at which the day begins; nullopt for one that no calendar has.
std::optional<DateTime> DateOf(int year, std::string_view monthAndDay) {
    const chrono::year_month_day date =
        chrono::year(year) / NumberOf(monthAndDay.substr(0, 2)) / NumberOf(monthAndDay.substr(2));
    if (!date.ok() || year == 0) return std::nullopt;
    return DateTime(chrono::local_days(date));
}

std::optional<DateTime> BirthInNumber(std::string_view id) {
    if (id.size() == 18 && AreDigits(id.substr(6, 8))) return DateOf(NumberOf(id.substr(6, 4)), id.substr(10, 4));
    if (id.size() != 15 || !AreDigits(id.substr(6, 6))) return std::nullopt;
    const int year = NumberOf(id.substr(6, 2));
    return DateOf(year + (year < 30 ? 2000 : 1900), id.substr(8, 4));
}

// By GB 11643, from the 17 digits before it.
char CheckCharacter(std::string_view digits) {
    constexpr int Weights[] = {7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2};
    int sum = 0;
    for (size_t place = 0; place < std::size(Weights); ++place) sum += Weights[place] * (digits[place] - '0');
    return "10x98765432"[sum % 11];
}

// Both ends count.
bool LiesWithinDays(DateTime time, const DateTimeOffset& start, int days) {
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
    const auto isWrong = [&](std::string_view problem) {
        _log.Log(fmt::format("[实名认证][18位身份证格式校验]{}", problem));
        return "身份证格式错误";
    };
    const std::string_view digits = id.substr(0, 17);
    const char last = id.size() == 18 ? id[17] == 'X' ? 'x' : id[17] : '\0';
    if (id.size() != 18 || !AreDigits(digits) || digits[0] == '0' || !(AreDigits({&last, 1}) || last == 'x'))
        return isWrong("不足17位或者含有非数字符号");
    if (Provinces.find(id.substr(0, 2)) == Provinces.npos) return isWrong("省份代码校验失败");
    if (!BirthInNumber(id)) return isWrong("出生日期格式错误");
    if (last != CheckCharacter(digits)) return isWrong("校验码校验错误");
    return "";
}

std::string RealNameSundry::CheckIDCard15(std::string_view id) const {
    const auto isWrong = [&](std::string_view problem) {
        _log.Log(fmt::format("[实名认证][15位身份证格式校验]{}", problem));
        return "身份证格式错误";
    };
    if (id.size() != 15 || !AreDigits(id) || id[0] == '0') return isWrong("非全数字或者位数不足");
    if (Provinces.find(id.substr(0, 2)) == Provinces.npos) return isWrong("省份代码校验失败");
    if (!BirthInNumber(id)) return isWrong("出生日期格式错误");
    return "";
}

std::optional<int64_t> RealNameSundry::GetIDCardBirthUnix(std::string_view id) const {
    if (!CheckIdCardForm(id).empty()) return std::nullopt;
    const std::optional<DateTime> birth = BirthInNumber(id);
    if (!birth) return std::nullopt;
    return Unix(*birth);
}
