#pragma once

#include <compare>
#include <string>
#include <utility>
#include <vector>

#include "view/ui/widgets/nodes/icon_node.h"

class AchievementManager;
class Configurator;
struct UserAchievement;

// A line of the achievements: a row of the table and one of the things that it counts. How far the player has come is
// asked for each time, since a fetch replaces it.
struct AchievementData {
    const AchievementConfig* Config = nullptr;
    std::string target;

    const UserAchievement* Find(const AchievementManager& achievements) const;  // Null for what he has not met yet.
    IconNode MakeIconNode(Scope& scope) const;
};

// What an achievement's stage has come to, and takes.
std::pair<int, int> GetProgressAndTarget(const UserAchievement& state, const AchievementConfig& row);
bool IsClaimable(const UserAchievement* state, const AchievementConfig& row);

// The achievements of one kind: first what can be claimed, then what is under way, then what is done, then what the
// player has not met.
std::vector<AchievementData> GetAchievementList(const Configurator& tables, const AchievementManager& achievements,
                                                AchievementType type);
