#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "engine/text/named_enum.h"
#include "online/backend/error_kind.h"

// What the game fetches of a player with a profile before he comes to his menu, in this order.
ENUM(AccountStep, OPEN_SAVES, CHECK_SEASON_NO, CHECK_USER_DIVISION, CHECK_USER_LEVEL, INIT_GAME_PAYMENT,
     FETCH_USER_DATA, SEND_MATCH_RESULTS, FETCH_MAP_DATA, FETCH_ATTENDANCE_DATA, FETCH_BATTLE_PASS_DATA);

// All that the game must know of the signed-in player: account.Get<PlayerAccount>() makes what holds it.
class PlayerAccount : public Owner {
public:
    explicit PlayerAccount(Scope& account);

    // Fetches the profile and takes all steps, or those up to `last`. Where it fails the next call goes on, also after
    // NO_USER_RECORDS: then he is new, and needs a name first (PlayerProfile::AddUserInfo).
    Task<ErrorKind> Fetch(AccountStep last = AccountStep::FETCH_BATTLE_PASS_DATA);
    bool IsFetched() const { return _nextStep == _steps.end(); }

    // Whenever the menu opens. What fails stays as it was.
    Task<> Refresh();

    // While the menu is open. A server that was away comes back, and a match that all have left ends.
    Task<> SendLateResults();

private:
    Task<ErrorKind> FetchSteps(AccountStep last);
    Task<bool> OpenSaves();
    Task<bool> FetchRemoteValues();
    Task<bool> SendMatchResults();
    void FollowCalendar();
    Task<bool> FetchNewSeason();
    Task<> FetchInEachPeriod(std::function<int64_t()> period, std::function<Task<bool>()> fetch);

    Scope& _account;
    const std::map<AccountStep, std::function<Task<bool>()>> _steps;
    const std::vector<std::function<Task<bool>()>> _menuSteps;
    decltype(_steps)::const_iterator _nextStep = _steps.begin();
    std::optional<Task<ErrorKind>> _fetching;
    bool _followsCalendar = false;
};
