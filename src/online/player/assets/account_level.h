#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/profile_messages.h"

class AccountCalls;
class Analytics;
class Configurator;
struct GameClientEvent;

class AccountLevel : public Owner {
public:
    explicit AccountLevel(Scope& account);

    // Nullopt until it has been fetched.
    const std::optional<UserLevelInfoReply>& LevelInfo() const { return _levelInfo; }
    void SetLevelInfo(UserLevelInfoReply levelInfo);

    Task<bool> FetchLevelInfo();

    void OnLevelChanged(int level, int levelScore);

    // Returns the experience gained since the last call, even if that was on another device.
    int TakeGainedScore();

private:
    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    GameClientEvent& _events;
    Analytics& _analytics;
    std::optional<UserLevelInfoReply> _levelInfo;
};
