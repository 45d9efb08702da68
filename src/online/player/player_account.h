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

// The steps of PlayerAccount::Fetch, in this order.
ENUM(AccountStep, OPEN_SAVES, CHECK_SEASON_NO, CHECK_USER_DIVISION, CHECK_USER_LEVEL, INIT_GAME_PAYMENT,
     FETCH_USER_DATA, SEND_MATCH_RESULTS, FETCH_MAP_DATA, FETCH_ATTENDANCE_DATA, FETCH_BATTLE_PASS_DATA);

// Fetches the data of the signed-in player.
class PlayerAccount : public Owner {
public:
    explicit PlayerAccount(Scope& account);

    // Fetches the account up to the step `last`. NO_USER_RECORDS means a new player, who needs a name first.
    Task<ErrorKind> Fetch(AccountStep last = AccountStep::FETCH_BATTLE_PASS_DATA);
    bool IsFetched() const { return _nextStep == _steps.end(); }

    // Call it whenever the menu opens. Data that can't be fetched stays as it was.
    Task<> Refresh();

    // Sends match results that could not be sent before. Call it regularly while the menu is open.
    Task<> SendLateResults();

private:
    Task<ErrorKind> FetchSteps(AccountStep last);
    Task<bool> OpenSaves();
    Task<bool> FetchRemoteValues();
    Task<bool> SendMatchResults();
    void FollowCalendar();
    Task<bool> FetchNewDay();
    Task<bool> FetchNewSeason();
    Task<> FetchInEachPeriod(std::function<int64_t()> period, std::function<Task<bool>()> fetch);

    Scope& _account;
    const std::map<AccountStep, std::function<Task<bool>()>> _steps;
    const std::vector<std::function<Task<bool>()>> _menuSteps;
    decltype(_steps)::const_iterator _nextStep = _steps.begin();
    std::optional<Task<ErrorKind>> _fetching;
    bool _followsCalendar = false;
};
