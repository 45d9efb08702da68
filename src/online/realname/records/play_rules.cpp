/*
 * Answers whether the current player may play or pay, using the stored identity, the recorded
 * purchases and the configuration. Both questions branch on the player type first: adults pass,
 * children go on to CanChildPlay or CanChildPurchase, and other players count as not verified.
 * Playing then depends on the daily windows, and paying on the band for the player's age, which
 * JudgePurchase applies. The answers carry a localized message and the time or amount left, which
 * has meaning only together with `allowed`.
 */
#include "online/realname/records/play_rules.h"

#include <cmath>
#include <limits>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"
#include "engine/time/time_util.h"
#include "online/platform/kit/net_localization.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_sundry.h"

namespace {

constexpr int64_t NoTimeLimit = std::numeric_limits<int64_t>::max();
constexpr float NoPurchaseLimit = std::numeric_limits<float>::max();

constexpr const char* LastReportKey = "LastReportPlayTimeUnix";

constexpr std::string_view AgeText = "根据国家相关规定，未满{0}周岁的用户不能充值。请合理安排，适度消费。";
// The placeholders {0} to {3} stand for fromAge, toAge, singleRecharge and cumulativeRecharge, in
// the order in which `refuse` passes them. A translation must keep these numbers.
constexpr std::string_view CapsText =
    "根据国家相关规定，{0}周岁以上未满{1}周岁的用户，单次充值金额不得超过{2}元人民币，"
    "每月充值金额累计不得超过{3}元人民币。请合理安排，适度消费。";

// Decides whether a child in this age band may pay `value` after spending `spent` this month.
PurchasePermission JudgePurchase(const RealNameConfig::PurchaseBand& band, float value, float spent,
                                 const NetLocalization& texts) {
    const auto refuse = [&](std::string_view key, std::string_view text) {
        return PurchasePermission{
            false, texts.Format(key, text,
                                {std::to_string(band.fromAge), std::to_string(band.toAge),
                                 std::to_string(band.singleRecharge), std::to_string(band.cumulativeRecharge)})};
    };
    const auto refuseAge = [&] {
        const std::string age = std::to_string(band.toAge);
        return PurchasePermission{false, texts.Format("realname/age_not_enough_not_allow_purchase", AgeText, {age})};
    };
    const auto allow = [&](float left) {
        return PurchasePermission{true, texts.GetNetLocalization("realname/allow_purchase", "可支付"), left};
    };
    // A disabled band sets no limit; it does not forbid paying.
    if (!band.enable) return allow(NoPurchaseLimit);
    // A cap of 0 means that this age may not pay at all, so the message names the age instead of
    // an amount of 0.
    if (value > band.singleRecharge)
        return band.singleRecharge == 0 ? refuseAge() : refuse("realname/once_purchase_no_more_than", CapsText);
    // With a monthly cap of 200 and 130 already spent, a payment of 50 leaves 20 and is allowed,
    // while one of 80 gives -10 and is refused. Using up the cap exactly is allowed. The amount
    // reported as left loses its fraction, so 20.5 becomes 20.
    const float left = float(band.cumulativeRecharge) - spent - value;
    if (left >= 0) return allow(std::trunc(left));
    return band.cumulativeRecharge <= 0 ? refuseAge() : refuse("realname/month_purchase_no_more_than", CapsText);
}

}  // namespace

PlayRules::PlayRules(Scope& app)
    : _identities(app.Get<PlayerBirthNameDatas>()),
      _history(app.Get<PlayTimePurchaseDatas>()),
      _settings(app.Get<RealNameSettings>()),
      _sundry(app.Get<RealNameSundry>()),
      _texts(app.Get<NetLocalization>()),
      _data(app.Get<DataHelper>()) {}

PlayPermission PlayRules::CanPlay(std::optional<DateTime> now) {
    const PlayerType player = _identities.PlayerType();
    if (player == PlayerType::Children) return CanChildPlay(now.value_or(_sundry.Now()));
    if (player == PlayerType::Adult)
        return {true, _texts.GetNetLocalization("realname/time_not_use_up_adult", "可继续游玩"), NoTimeLimit};
    // The same switch that limits children decides here: if it is on, players must verify their
    // identity before they play; if it is off, they play without a limit.
    if (_settings.Config().IsOpenPlayTimeAddition)
        return {false, _texts.GetNetLocalization("realname/play_after_verify", "请先实名再进行游戏")};
    return {true, _texts.GetNetLocalization("realname/time_not_use_up", "可继续游玩"), NoTimeLimit};
}

PlayPermission PlayRules::CanChildPlay(DateTime now) {
    const RealNameConfig& config = _settings.Config();
    if (!config.IsOpenPlayTimeAddition)
        return {true, _texts.GetNetLocalization("realname/time_not_use_up", "可继续游玩"), NoTimeLimit};
    // Calculated before the check for a pending identity, so that this refusal can also report the
    // seconds left. Outside the hours, a pending player gets the message about the pending check,
    // not the one about the hours.
    const std::optional<int64_t> secondsLeft = CanPlayInLimitDayAndHour(now);
    if (_identities.IsPending() && !config.CanPendingPlay)
        return {
            false,
            _texts.GetNetLocalization("realname/pending_cannot_play", "当前实名中，请耐心等待实名结果后再进入游戏。"),
            secondsLeft.value_or(0)};
    if (!secondsLeft)
        return {false, _texts.GetNetLocalization(
                           "realname/new_limit",
                           "根据国家新闻出版署《关于进一步严格管理切实防止未成年人沉迷网络游戏的通知》，"
                           "未成年人只能在周五、周六、周日和法定节假日的20时至21时进行游戏，其他时间不可进行游戏。")};
    // The {0} in the text stands for the remaining time. No value is passed for it here; the time
    // is returned beside the message as secondsLeft.
    return {true,
            _texts.GetNetLocalization("realname/time_not_use_up_child",
                                      "由于您为未成年人,您的账号已被纳入防沉迷系\r\n"
                                      "统,您的游戏时间为每周五、周六、周日和法定节\r\n"
                                      "假日每日20点至21点,剩余时间{0}。且充值\r\n"
                                      "金额将会受到限制,对您造成的不便敬请谅解。"),
            *secondsLeft};
}

std::optional<int64_t> PlayRules::CanPlayInLimitDayAndHour(DateTime now) {
    const RealNameConfig& config = _settings.Config();
    if (!config.LimitChildrenPlay) return NoTimeLimit;

    const int age = _identities.Age();
    const DateTime today = TimeUtil::StartOfDay(now);
    // Counts from 0 for Sunday to 6 for Saturday, so dayofWeek in the configuration must use the
    // same numbers.
    const auto dayOfWeek = std::chrono::weekday(std::chrono::floor<std::chrono::days>(now)).c_encoding();
    const bool isVacation = _sundry.IsVacation(), isWorkday = _sundry.IsWorkdaySpecial(now);
    std::optional<int64_t> secondsLeft;
    for (const RealNameConfig::PlayWindow& window : config.ChildrenPlayDayLimit) {
        // A weekend day that is worked in exchange for a holiday does not open its weekly window.
        const bool isItsDay = window.enable && int(dayOfWeek) == window.dayofWeek && !isWorkday;
        const DateTime from = today + std::chrono::hours(window.fromHour),
                       to = today + std::chrono::hours(window.toHour);
        // On a vacation the weekday does not matter, but age and hours still do. The upper ends
        // are exclusive: with toAge 18, a player of 18 is outside the window. If several windows
        // match, the last one counts.
        if ((isItsDay || isVacation) && window.fromAge <= age && age < window.toAge && from <= now && now < to)
            secondsLeft = std::chrono::ceil<std::chrono::seconds>(to - now).count();
    }
    return secondsLeft;
}

PurchasePermission PlayRules::CanPurchase(float purchaseValue) {
    const PlayerType player = _identities.PlayerType();
    if (player == PlayerType::Children) return CanChildPurchase(purchaseValue);
    if (player == PlayerType::Adult)
        return {true, _texts.GetNetLocalization("realname/allow_purchase", "可支付"), NoPurchaseLimit};
    // Unlike playing, paying without a verified identity is refused whatever the configuration
    // says.
    return {false, _texts.GetNetLocalization("realname/purchase_after_verify", "请先实名再进行充值")};
}

PurchasePermission PlayRules::CanChildPurchase(float purchaseValue) {
    const RealNameConfig& config = _settings.Config();
    // This refusal and the next one carry NoPurchaseLimit as the amount left, so callers must look
    // at `allowed` first.
    if (!config.CanChildrenPay)
        return {false, _texts.GetNetLocalization("realname/children_cannot_purchase", "未成年人不可进行充值"),
                NoPurchaseLimit};
    if (_identities.IsPending() && !config.CanPendingPay)
        return {false,
                _texts.GetNetLocalization("realname/children_cannot_purchase_of_pending",
                                          "当前实名中，请耐心等待实名结果后再进行充值。"),
                NoPurchaseLimit};
    const int age = _identities.Age();
    const float spent = _history.GetMonthPay();
    // If no band covers the age, this default remains: a refusal with an empty message.
    PurchasePermission answer;
    for (const RealNameConfig::PurchaseBand& band : config.ChildrenPurchaseLimit) {
        if (band.fromAge <= age && age < band.toAge) answer = JudgePurchase(band, purchaseValue, spent, _texts);
    }
    return answer;
}

// The time is kept as decimal text under LastReportKey, so this method and its setter must agree
// on the format.
int64_t PlayRules::LastReportPlayTimeUnix() const {
    int64_t unixSeconds = 0;
    TypeParse::TryParse(_data.GetString(LastReportKey), unixSeconds);
    return unixSeconds;
}

void PlayRules::SetLastReportPlayTimeUnix(int64_t unixSeconds) {
    _data.SetString(LastReportKey, std::to_string(unixSeconds));
}
