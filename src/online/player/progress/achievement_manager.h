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

// How far the signed-in player has come with each achievement. What counts and where stands in achievement_lookups.h.
class AchievementManager : public Owner {
public:
    explicit AchievementManager(Scope& account);

    Task<bool> InitAchievements();

    // Null before the player's first progress.
    const UserAchievement* GetUserAchievement(int configId, const std::string& target) const;

    // Stages that are complete, but not claimed yet.
    int GetCanReceiveRewardCount() const;
    int GetCanReceiveRewardCount(AchievementType type) const;

    // The table in the order in which its screen shows it: what comes first there comes first here.
    std::vector<AchievementType> GetAchievememtTypes() const;
    std::vector<std::string> GetAchievementKeysByType(AchievementType type) const;

    // Claims the current stage. Whether it has been paid.
    Task<bool> GetAchievementReward(int configId, std::string target);

    // Takes the new state of some of them.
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
    std::map<std::pair<int, std::string>, UserAchievement> _achievements;  // By row and target.
};
