#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/profile_messages.h"

class AccountCalls;
class Analytics;
class Configurator;
struct GameClientEvent;

// The level of the signed-in player's account. LevelRewards are what he gets for it.
class AccountLevel : public Owner {
public:
    explicit AccountLevel(Scope& account);

    // Absent until it was fetched.
    const std::optional<UserLevelInfoReply>& LevelInfo() const { return _levelInfo; }
    void SetLevelInfo(UserLevelInfoReply levelInfo);

    Task<bool> FetchLevelInfo();

    // What a change of his assets says of it.
    void OnLevelChanged(int level, int levelScore);

    // The experience that has come since the last call, on whichever device that was. A new level is tracked.
    int TakeGainedScore();

private:
    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    GameClientEvent& _events;
    Analytics& _analytics;
    std::optional<UserLevelInfoReply> _levelInfo;
};
