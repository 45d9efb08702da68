#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/asset_messages.h"

class AccountCalls;
class AccountLevel;
class Analytics;
class Configurator;
class GamePaymentManager;

// What the levels of the signed-in player's account bring: items, and new difficulties.
class LevelRewards : public Owner {
public:
    explicit LevelRewards(Scope& account);

    // Whether one waits to be claimed, and whether this one does.
    bool HasUserLevelReward() const;
    bool IsClaimable(int level) const;

    // What it was; nullopt when it could not be claimed.
    Task<std::optional<GeneralReward>> Claim(int level);

private:
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    AccountLevel& _level;
    GamePaymentManager& _assets;
};
