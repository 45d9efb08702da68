#pragma once

#include <compare>
#include <string>
#include <utility>
#include <vector>

#include "view/ui/widgets/nodes/icon_node.h"

class AchievementManager;
class Configurator;
struct UserAchievement;

// An achievement for one target, such as one kind of enemy or one hero.
struct AchievementData {
    const AchievementConfig* Config = nullptr;
    std::string target;

    // The player's progress, or null if none has been counted yet. A fetch invalidates the pointer.
    const UserAchievement* Find(const AchievementManager& achievements) const;
    IconNode MakeIconNode(Scope& scope) const;
};

// The player's total progress, and the total that completes the current stage.
std::pair<int, int> GetProgressAndTarget(const UserAchievement& state, const AchievementConfig& row);
bool IsClaimable(const UserAchievement* state, const AchievementConfig& row);

// The achievements of one kind. Claimable ones come first.
std::vector<AchievementData> GetAchievementList(const Configurator& tables, const AchievementManager& achievements,
                                                AchievementType type);
