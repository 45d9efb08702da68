#pragma once

#include <vector>

class UserRemoteDataUtils;

// Not used by the game yet. A/B tests: each player is put into one of several groups and stays there.
enum class ABTestContentKey : int { VellaroIconTest, GuideBuildingPositionTest, GuideDragModeTest };

namespace AbTestGroupManager {

// Returns the player's group. The first call draws it.
int GetAbTestGroupIdByKey(UserRemoteDataUtils& remote, ABTestContentKey testKey);

// The weights of the groups.
std::vector<int> GetAbTestRate(ABTestContentKey testKey);

}  // namespace AbTestGroupManager
