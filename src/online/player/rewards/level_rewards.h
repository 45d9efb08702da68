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

class LevelRewards : public Owner {
public:
    explicit LevelRewards(Scope& account);

    bool HasUserLevelReward() const;  // Whether the reward of any level can be claimed.
    bool IsClaimable(int level) const;

    // Returns the reward, or nullopt if it can't be claimed.
    Task<std::optional<GeneralReward>> Claim(int level);

private:
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    AccountLevel& _level;
    GamePaymentManager& _assets;
};
