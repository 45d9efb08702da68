#pragma once

#include <compare>
#include <string>
#include <utility>
#include <vector>

#include "view/ui/widgets/nodes/icon_node.h"

class AchievementManager;
class Configurator;
struct UserAchievement;

// An entry in the list of achievements: a row of the table and one of its targets, such as an enemy or a map. Find
// looks up the player's progress each time, because a fetch replaces it.
struct AchievementData {
    const AchievementConfig* Config = nullptr;
    std::string target;

    const UserAchievement* Find(const AchievementManager& achievements) const;  // Null if the target was not met yet.
    IconNode MakeIconNode(Scope& scope) const;
};

// The player's progress in the current stage, and the progress that completes the stage.
std::pair<int, int> GetProgressAndTarget(const UserAchievement& state, const AchievementConfig& row);
bool IsClaimable(const UserAchievement* state, const AchievementConfig& row);

// The achievements of one kind: claimable ones first, then those under way, then completed ones, then those that the
// player has not met.
std::vector<AchievementData> GetAchievementList(const Configurator& tables, const AchievementManager& achievements,
                                                AchievementType type);
