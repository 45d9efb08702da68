#include "server/realname/identity_records.h"

#include <chrono>
#include <cmath>

#include "engine/time/time_util.h"
#include "online/realname/net/real_name_api.h"
#include "online/realname/records/id_card.h"
#include "online/realname/records/real_name_sundry.h"
#include "server/accounts/account_row.h"
#include "server/calls/secrets.h"

namespace {

constexpr int ChangesOfAnIdentity = 1, DaysOfPlayThatAreKept = 366;

// Limits the new devices of a player, so that nobody fills the disk.
bool IsOneDeviceTooMany(PlayerCall& call, const IdentityHolder& holder) {
    if (holder.device.empty() || call.db.Any("SELECT 1 FROM identified WHERE player = ?1 AND device = ?2 "
                                             "UNION ALL SELECT 1 FROM played_days WHERE player = ?1 AND device = ?2",
                                             holder.player, holder.device))
        return false;
    return call.site.quotas.identifiedDevices.Take(std::to_string(holder.player), call.now) > 0;
}

IdentityOutcome SetBirth(PlayerCall& call, const IdentityHolder& holder, int64_t birth, int changesOfANewOne) {
    KnownIdentity identity{birth, changesOfANewOne};
    if (const auto known = FindIdentity(call, holder)) {
        if (known->birth == birth) return {Err::Success, *known};
        if (known->changesLeft == 0) return {Err::Change_times_max, *known};
        identity.changesLeft = known->changesLeft - 1;
    } else if (IsOneDeviceTooMany(call, holder)) {
        return {Err::Operate_too_often};
    }
    call.db.Run("REPLACE INTO identified (player, device, birth, changes_left) VALUES (?, ?, ?, ?)", holder.player,
                holder.device, identity.birth, identity.changesLeft);
    return {Err::Success, identity};
}

int FirstDayOfMonth(int day) {
    using namespace std::chrono;
    const year_month_day date{floor<days>(TimeUtil::Add2000_01_01Day(day))};
    return day - int(unsigned(date.day())) + 1;
}

}  // namespace

std::optional<IdentityHolder> HolderOf(const PlayerCall& call, std::string_view accountIdOrDeviceId) {
    if (accountIdOrDeviceId.find_first_not_of("0123456789") != accountIdOrDeviceId.npos)
        return IdentityHolder{call.player, DigestOfSecret(accountIdOrDeviceId)};
    const AccountRow account{.player = call.player};
    if (accountIdOrDeviceId != std::to_string(account.UserId())) return std::nullopt;
    return IdentityHolder{call.player, ""};
}

IdentityOutcome RegisterIdentity(PlayerCall& call, const IdentityHolder& holder, std::string_view name,
                                 std::string_view number) {
    const std::optional<DateTime> day = IdCard::BirthOf(number);
    const int64_t birth = day ? RealNameSundry::Unix(*day) : 0;
    const bool isRight = IdCard::IsPersonName(name) && IdCard::ProblemOf18(number).empty() &&
                         RealNameApi::IsPossibleBirth(birth, call.now);
    if (const auto known = FindIdentity(call, holder); known && isRight && known->birth == birth)
        return {Err::Success, *known};

    if (call.site.quotas.identities.Take(std::to_string(call.player), call.now) > 0) return {Err::Operate_too_often};
    if (!IdCard::IsPersonName(name)) return {Err::Invalid};
    if (!isRight) return {Err::NRIC_not_match};
    return SetBirth(call, holder, birth, ChangesOfAnIdentity);
}

IdentityOutcome CopyIdentity(PlayerCall& call, const IdentityHolder& from, const IdentityHolder& to) {
    const std::optional<KnownIdentity> known = FindIdentity(call, from);
    return known ? SetBirth(call, to, known->birth, known->changesLeft) : IdentityOutcome{Err::Not_found};
}

std::optional<KnownIdentity> FindIdentity(PlayerCall& call, const IdentityHolder& holder) {
    return call.db.One<KnownIdentity>("SELECT birth, changes_left FROM identified WHERE player = ? AND device = ?",
                                      holder.player, holder.device);
}

int DayInChina(int64_t unixSeconds) { return TimeUtil::Subtract2000_01_01Day(RealNameSundry::ToDateTime(unixSeconds)); }

Err ReportPlay(PlayerCall& call, const IdentityHolder& holder, const PlayedDay& report) {
    const int today = DayInChina(call.now);
    const bool isNow = report.day >= today - 1 && report.day <= today + 1;  // The game's clock may differ at midnight.
    const bool isPossible = report.seconds >= 0 && report.seconds <= SecondsInADay && report.amount >= 0;
    if (!isNow || !isPossible || !std::isfinite(report.amount)) return Err::Invalid;
    if (IsOneDeviceTooMany(call, holder)) return Err::Operate_too_often;

    call.db.Run("DELETE FROM played_days WHERE day < ?", today - DaysOfPlayThatAreKept);
    call.db.Run(
        "INSERT INTO played_days (player, device, day, seconds, amount) VALUES (?, ?, ?, ?, ?) ON CONFLICT DO UPDATE "
        "SET seconds = max(seconds, excluded.seconds), amount = max(amount, excluded.amount)",
        holder.player, holder.device, report.day, report.seconds, report.amount);
    return Err::Success;
}

std::optional<PlayedDay> FindPlay(PlayerCall& call, const IdentityHolder& holder) {
    std::optional<PlayedDay> last = call.db.One<PlayedDay>(
        "SELECT day, seconds, amount FROM played_days WHERE player = ? AND device = ? AND day <= ? "
        "ORDER BY day DESC LIMIT 1",
        holder.player, holder.device, DayInChina(call.now));
    if (!last) return std::nullopt;
    last->amount = PaidInMonthOf(call, holder, last->day);
    return last;
}

double PaidInMonthOf(PlayerCall& call, const IdentityHolder& holder, int day) {
    return call.db
        .One<double>(
            "SELECT coalesce(max(amount), 0) FROM played_days WHERE player = ? AND device = ? AND day BETWEEN ? AND ?",
            holder.player, holder.device, FirstDayOfMonth(day), day)
        .value();
}
