#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/progress_messages.h"
#include "sim/data/rows/account_rows.h"

class AccountCalls;
class Analytics;
class Configurator;
class GamePaymentManager;
struct GameClientEvent;

// The signed-in player's progress in each achievement.
class AchievementManager : public Owner {
public:
    explicit AchievementManager(Scope& account);

    Task<bool> InitAchievements();

    // Null until the player has made progress.
    const UserAchievement* GetUserAchievement(int configId, const std::string& target) const;

    // The number of achievements whose current stage is completed but not claimed.
    int GetCanReceiveRewardCount() const;
    int GetCanReceiveRewardCount(AchievementType type) const;

    // In the order of the table.
    std::vector<AchievementType> GetAchievememtTypes() const;
    std::vector<std::string> GetAchievementKeysByType(AchievementType type) const;

    // Claims the reward of the current stage. Returns whether it was paid.
    Task<bool> GetAchievementReward(int configId, std::string target);

    void OnAchievementChanged(const std::vector<UserAchievement>& changed);

private:
    template <typename Fits>
    int CountClaimable(Fits fits) const;

    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    std::map<std::pair<int, std::string>, UserAchievement> _achievements;  // By ConfigId and Target.
};
