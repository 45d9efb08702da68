#include "online/player/player_account.h"

#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/task/main_thread.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/user_custom_data_client.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/known_guide.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/mall/store.h"
#include "online/player/players/player_profile.h"
#include "online/player/players/user_division.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/progress/task_manager.h"
#include "online/player/results/match_results.h"
#include "online/player/rewards/level_rewards.h"
#include "online/player/rewards/treasure_boxes.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "online/player/story/advice_manager.h"
#include "online/player/story/free_map_reroll.h"
#include "online/player/story/game_map_manager.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/match/data_center.h"

namespace {

template <typename Manager>
std::function<Task<bool>()> Ask(Scope& account, Task<bool> (Manager::*fetch)()) {
    return [&manager = account.Get<Manager>(), fetch] { return (manager.*fetch)(); };
}
template <typename Manager>
std::function<Task<bool>()> Ask(Scope& account, Task<bool> (Manager::*fetch)(Hints)) {
    return [&manager = account.Get<Manager>(), fetch] { return (manager.*fetch)(Hints::Shown); };
}

}  // namespace

PlayerAccount::PlayerAccount(Scope& account)
    : _account(account),
      _steps({{AccountStep::OPEN_SAVES, [this] { return OpenSaves(); }},
              {AccountStep::CHECK_SEASON_NO, Ask(account, &UserDivision::FetchSeasonNumber)},
              {AccountStep::CHECK_USER_DIVISION, Ask(account, &UserDivision::FetchDivisionInfo)},
              {AccountStep::CHECK_USER_LEVEL, Ask(account, &AccountLevel::FetchLevelInfo)},
              {AccountStep::INIT_GAME_PAYMENT, Ask(account, &Store::FetchDataFromServer)},
              {AccountStep::FETCH_USER_DATA, [this] { return FetchRemoteValues(); }},
              {AccountStep::SEND_MATCH_RESULTS, [this] { return SendMatchResults(); }},
              {AccountStep::FETCH_MAP_DATA, Ask(account, &GameMapManager::FetchDataFromServer)},
              {AccountStep::FETCH_ATTENDANCE_DATA, Ask(account, &UserAttendanceManager::FetchAttendance)},
              {AccountStep::FETCH_BATTLE_PASS_DATA, Ask(account, &UserBattlePassManager::FetchUserBattlePassInfo)}}),
      _menuSteps({[this] { return SendMatchResults(); }, Ask(account, &PlayerProfile::Refresh),
                  Ask(account, &UserDivision::FetchDivisionInfo), Ask(account, &UserDivision::FetchSeasonNumber),
                  Ask(account, &AccountLevel::FetchLevelInfo),
                  Ask(account, &UserBattlePassManager::FetchUserBattlePassInfo),
                  Ask(account, &Store::FetchDataFromServer), Ask(account, &GameMapManager::FetchDataFromServer),
                  Ask(account, &AchievementManager::InitAchievements), Ask(account, &TaskManager::InitBeginnerTask),
                  Ask(account, &UserAttendanceManager::FetchAttendance)}) {
    account.Get<AdviceManager>();
    account.Get<FreeMapReroll>();
    account.Get<HeroManager>();
    account.Get<LevelRewards>();
    account.Get<MailManager>();
    account.Get<MatchResults>();
    account.Get<PlayerProfile>();
    account.Get<TreasureBoxes>();
    account.Get<RoomLobby>().OnNewGame.Listen(*this, [this] {
        auto& remote = _account.Need<UserRemoteDataUtils>();
        remote.SetInt(UserRemoteDataUtils::Key::GAME_COUNT, remote.GetInt(UserRemoteDataUtils::Key::GAME_COUNT) + 1);
    });
}

Task<ErrorKind> PlayerAccount::Fetch(AccountStep last) {
    while (_fetching && !_fetching->Done()) co_await *_fetching;
    _fetching = FetchSteps(last);
    co_return co_await *_fetching;
}

Task<ErrorKind> PlayerAccount::FetchSteps(AccountStep last) {
    auto& profile = _account.Need<PlayerProfile>();
    if (!profile.User()) {
        const ErrorKind error = co_await profile.FetchUserInfo();
        if (error != ErrorKind::SUCCESS) co_return error;
    }
    for (; !IsFetched() && _nextStep->first <= last; ++_nextStep) {
        if (!co_await _nextStep->second()) co_return ErrorKind::TEMPORARY_UNAVAILABLE;
    }
    if (IsFetched() && !std::exchange(_followsCalendar, true)) FollowCalendar();
    co_return ErrorKind::SUCCESS;
}

// Fetches new data whenever a day or a season ends. This also marks the player's attendance.
void PlayerAccount::FollowCalendar() {
    constexpr int SecondsBehind = 5;  // The server's clock may be a little behind.
    auto& time = _account.Need<ServerTimeManager>();
    FetchInEachPeriod(
        [&time] { return DayNumber(time.GetCurrentTimeStamp() - SecondsBehind, time.GetZoneOffsetSec()); },
        [this] { return FetchNewDay(); });
    FetchInEachPeriod(
        [&time, &tables = _account.Need<Configurator>()] {
            return GetBattlePassSeason(tables, time.GetCurrentTimeStamp() - SecondsBehind).period;
        },
        [this] { return FetchNewSeason(); });
    // Otherwise, countdowns would stand still until the clock reaches their old start again.
    time.OnSetBack.Listen(*this, [this] { _account.Need<AccountCalls>().Doubt(); });
}

// Also fetches the store, which brings the day's offers and cards.
Task<bool> PlayerAccount::FetchNewDay() {
    const bool isMarked = co_await _account.Need<UserAttendanceManager>().FetchAttendance(Hints::Hidden);
    co_return co_await _account.Need<Store>().FetchDataFromServer(Hints::Hidden) && isMarked;
}

// Also fetches the mails, because rewards that are left from the old season come by mail.
Task<bool> PlayerAccount::FetchNewSeason() {
    const bool isFetched = co_await _account.Need<UserBattlePassManager>().FetchUserBattlePassInfo();
    if (isFetched) _account.Need<MailManager>().GetMailsFromServer();
    co_return isFetched;
}

Task<> PlayerAccount::FetchInEachPeriod(std::function<int64_t()> period, std::function<Task<bool>()> fetch) {
    constexpr double SecondsBetweenLooks = 10;
    for (int64_t fetched = period();;) {
        co_await _account.Need<MainThread>().Delay(SecondsBetweenLooks);
        if (const int64_t current = period(); current != fetched) {
            const bool isFetched = co_await fetch();
            if (isFetched) fetched = current;
        }
    }
}

Task<bool> PlayerAccount::OpenSaves() {
    _account.Need<LoadingManager>().TakeOver();
    if (auto* runs = _account.Find<DataCenter>()) co_await runs->OpenFor(PlayerKey(_account, "Player"));
    co_return true;
}

// A new player has no values yet, which is no error.
Task<bool> PlayerAccount::FetchRemoteValues() {
    auto& calls = _account.Need<AccountCalls>();
    const CallOutcome<UserCustomData> fetched =
        co_await calls.Fetch(Hints::Hidden, &UserCustomDataClient::FetchUserDataAsync);
    if (!fetched.Succeeded() && fetched.error != ErrorKind::NO_USER_RECORDS) co_return false;
    _account.Make<UserRemoteDataUtils>(_account, fetched.reply);
    SkipKnownGuide(_account);
    co_return true;
}

// Never fails: results that can't be sent now are kept.
Task<bool> PlayerAccount::SendMatchResults() {
    try {
        co_await _account.Need<MatchResults>().SendWaiting();
    } catch (const std::exception& error) {
        LogWarning("The results of earlier matches wait on: {}", error.what());
    }
    co_return true;
}

Task<> PlayerAccount::SendLateResults() {
    const bool isAnyLeft = co_await _account.Need<MatchResults>().HasWaiting();
    if (isAnyLeft) co_await SendMatchResults();
}

Task<> PlayerAccount::Refresh() {
    co_await _account.Need<ServerTimeManager>().Init();
    for (const auto& fetch : _menuSteps) {
        try {
            co_await fetch();
        } catch (...) {
            LogFailure("A part of the account is not fetched anew", std::current_exception());
        }
    }
    Guarded("A part of the account is not fetched anew", [this] { _account.Need<MailManager>().Init(); });
}
