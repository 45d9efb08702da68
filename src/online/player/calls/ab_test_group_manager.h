#pragma once

#include <vector>

class UserRemoteDataUtils;

// Not used by the game yet.
// Tests in which each player gets one of several variants, and keeps it.
enum class ABTestContentKey : int { VellaroIconTest, GuideBuildingPositionTest, GuideDragModeTest };

namespace AbTestGroupManager {

// The player's group, drawn when it is first asked for.
int GetAbTestGroupIdByKey(UserRemoteDataUtils& remote, ABTestContentKey testKey);

// How often each group is drawn.
std::vector<int> GetAbTestRate(ABTestContentKey testKey);

}  // namespace AbTestGroupManager
