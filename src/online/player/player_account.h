#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

// All that the game must know of the signed-in player: account.Get<PlayerAccount>() makes what holds it.
class PlayerAccount : public Owner {
public:
    explicit PlayerAccount(Scope& account);

    // Before the player comes to his menu. Where it fails the next call goes on, also after NO_USER_RECORDS: then he is
    // new, and needs a name first (PlayerProfile::AddUserInfo).
    Task<ErrorKind> Fetch();
    bool IsFetched() const { return _nextStep == _steps.size(); }

    // Whenever the menu opens. What fails stays as it was.
    Task<> Refresh();

private:
    using Fetches = std::vector<std::function<Task<bool>()>>;

    Task<ErrorKind> FetchSteps();
    Task<bool> FetchRemoteValues();
    Task<bool> SendMatchResults();

    Scope& _account;
    const Fetches _steps, _menuSteps;
    size_t _nextStep = 0;
    std::optional<Task<ErrorKind>> _fetching;
};
