#include <optional>

#include "online/realname/idcheck/idcheck_messages.h"
#include "online/services/error_messages.h"
#include "server/calls/refusal.h"
#include "server/realname/identity_records.h"
#include "server/realname/real_name_routes.h"

namespace Idcheck {
namespace {

IdentityHolder AccountOf(const PlayerCall& call) { return {call.player, ""}; }

Refusal NoSuchIdentity() {
    Refusal refusal(CommonErrorCodes::NOT_FOUND, "the account has no identity");
    refusal.status = 404;
    return refusal;
}

// Shows no name, because the server knows only the day of birth.
UserIdentity Describe(const KnownIdentity& identity) {
    return {.Name = "***", .Birthday = identity.birth, .Status = ValidateStatus::PASS, .Changes = identity.changesLeft};
}

ValidateResponse CheckIdentity(PlayerCall& call, const ValidateRequest& request) {
    const IdentityOutcome outcome =
        RegisterIdentity(call, AccountOf(call), request.Name.value_or(""), request.Idcard.value_or(""));
    if (outcome.err == Err::Operate_too_often)
        throw Refusal(CommonErrorCodes::RATE_LIMITED, "too many identities were tried");
    if (outcome.err == Err::Success) return {ValidateStatus::PASS, Describe(outcome.identity)};
    if (outcome.err == Err::Change_times_max) return {ValidateStatus::REJECT, Describe(outcome.identity)};
    return {ValidateStatus::REJECT, std::nullopt};
}

GetIdentityResponse ReadIdentity(PlayerCall& call) {
    const std::optional<KnownIdentity> known = FindIdentity(call, AccountOf(call));
    if (!known) throw NoSuchIdentity();
    return {Describe(*known)};
}

// Uses the date in China even if the player is elsewhere, because the limits on playing time are Chinese.
void ReportGameTime(PlayerCall& call, const GameTimeReportRequest& request) {
    const PlayedDay today{.day = DayInChina(call.now), .seconds = request.Seconds};
    if (ReportPlay(call, AccountOf(call), today) != Err::Success) throw Refusal::Invalid("no day has so many seconds");
}

GetGameTimeResponse GameTimeToday(PlayerCall& call) {
    const std::optional<PlayedDay> last = FindPlay(call, AccountOf(call));
    return {last && last->day == DayInChina(call.now) ? last->seconds : 0};
}

}  // namespace
}  // namespace Idcheck

void AddIdcheckRoutes(Routes& routes) {
    using namespace Idcheck;
    routes.SignedIn(Validate, CheckIdentity);
    routes.SignedIn(GetIdentity, ReadIdentity);
    routes.SignedIn(GameTimeReport, ReportGameTime);
    routes.SignedIn(GetGameTime, [](PlayerCall& call, const auto&) { return GameTimeToday(call); });
    routes.SignedIn(GetPurchasedAmount, [](PlayerCall& call) {
        return GetPurchasedAmountResponse{float(PaidInMonthOf(call, AccountOf(call), DayInChina(call.now)))};
    });

    // Sessions are not stored, and identities from Vietnam cannot be checked here.
    routes.SignedIn(NotifyUserSession, [](PlayerCall&, const auto&) {});
    routes.SignedIn(SessionHeartBeat, [](PlayerCall&, const auto&) {});
    routes.SignedIn(ValidateVN, [](PlayerCall&, const auto&) {
        return ValidateVNResponse{ValidateStatus::REJECT, {}};
    });
    routes.SignedIn(GetIdentityVN, [](PlayerCall&) -> GetIdentityVNResponse { throw NoSuchIdentity(); });
}
