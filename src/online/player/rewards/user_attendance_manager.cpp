#include "online/player/rewards/user_attendance_manager.h"

#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/user_attendance_client.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/math/bits_utils.h"

namespace {

constexpr auto LastLook = UserRemoteDataUtils::Key::LAST_OPENED_ATTENDANCE_DAY_OF_WEEK;

struct SevenDayLook {
    int total_day = 0;
    std::string action;
    RECORD(SevenDayLook, total_day, action)
};

struct SevenDayLogin {
    int total_day = 0;
    std::vector<RewardEntry> bonus_oa;
    std::string action;
    RECORD(SevenDayLogin, total_day, bonus_oa, action)
};

}  // namespace

UserAttendanceManager::UserAttendanceManager(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _time(account.Need<ServerTimeManager>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _events(account.Get<GameClientEvent>()),
      _assets(account.Get<GamePaymentManager>()) {
    _calls.KeepFresh([this] { return FetchAttendance(Hints::Hidden); });
}

Task<bool> UserAttendanceManager::FetchAttendance(Hints hints) {
    const auto fetched =
        co_await _calls.Fetch(hints, &UserAttendanceClient::GetUserAttendanceRecordAsync, _time.GetZoneOffsetSec());
    if (!fetched.Succeeded()) co_return false;
    SetUserAttendance(fetched.reply);
    co_return true;
}

void UserAttendanceManager::SetUserAttendance(UserAttendance attendance) {
    _data = attendance;
    _events.OnAttendanceDataChanged.Raise();
}

bool UserAttendanceManager::CanTake(int day) const {
    return _data && BitsUtils::GetNthBits(_data->RewardIndex, day) == 0 &&
           day < BitsUtils::NumOfOne(_data->LoginStatus);
}

bool UserAttendanceManager::CanTakeAny() const {
    for (int day = 0; day < 7; ++day) {
        if (CanTake(day)) return true;
    }
    return false;
}

bool UserAttendanceManager::StillHoldsAnyOf(const std::vector<int>& items) const {
    return _data && std::ranges::any_of(_tables.Get<AttendanceRewardConfig>(), [&](const AttendanceRewardConfig& day) {
               return BitsUtils::GetNthBits(_data->RewardIndex, day.day_count) == 0 &&
                      std::ranges::find_first_of(day.item_list, items) != day.item_list.end();
           });
}

Task<std::optional<GeneralReward>> UserAttendanceManager::TakeAttendance(int day) {
    const auto taken = co_await _calls.Change(Hints::Shown, &UserAttendanceClient::TakeAttendanceAsync, day);
    if (!taken.Succeeded() || !_assets.UnpackAssetChange(taken.reply.AssetsChange)) co_return std::nullopt;
    const GeneralReward reward = taken.reply.Reward.value_or(GeneralReward());
    if (_data) {
        _data->RewardIndex = BitsUtils::SetNthBits(_data->RewardIndex, day, true);
        _events.OnAttendanceDataChanged.Raise();
        const int days = BitsUtils::NumOfOne(_data->LoginStatus);
        _analytics.Track("seven_day_login", SevenDayLogin{days, RewardEntries(_tables, reward), "claim"});
    }
    co_return reward;
}

void UserAttendanceManager::OnLookedAt() {
    _account.Need<UserRemoteDataUtils>().SetInt(LastLook, DayOfWeek());
    _analytics.Track("seven_day_login", SevenDayLook{_data ? BitsUtils::NumOfOne(_data->LoginStatus) : 0, "open"});
}

bool UserAttendanceManager::WasLookedAtToday() const {
    return _account.Need<UserRemoteDataUtils>().GetInt(LastLook, -1) == DayOfWeek();
}

int UserAttendanceManager::DayOfWeek() const {
    constexpr int OfTheFirstDay = 4;  // 1 January 1970 was a Thursday.
    return int((DayNumber(_time.GetCurrentTimeStamp(), _time.GetZoneOffsetSec()) + OfTheFirstDay) % 7);
}
