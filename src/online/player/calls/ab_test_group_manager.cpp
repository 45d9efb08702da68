#include "online/player/calls/ab_test_group_manager.h"

#include <climits>

#include "engine/random/random.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/math/math_util.h"

int AbTestGroupManager::GetAbTestGroupIdByKey(UserRemoteDataUtils& remote, ABTestContentKey testKey) {
    constexpr auto Groups = UserRemoteDataUtils::Key::AB_TEST_DIC;
    const int known = remote.GetDicInt(Groups, int(testKey), -1);
    if (known != -1) return known;
    const int drawn = MathUtil::WeightedRandomSelectOneIndex(GetAbTestRate(testKey), Random().Int(0, INT_MAX));
    remote.SetDicInt(Groups, int(testKey), drawn);
    return drawn;
}

std::vector<int> AbTestGroupManager::GetAbTestRate(ABTestContentKey testKey) {
    switch (testKey) {
        case ABTestContentKey::VellaroIconTest:
            return {0, 10000};
        case ABTestContentKey::GuideBuildingPositionTest:
            return {5000, 5000};
        case ABTestContentKey::GuideDragModeTest:
            return {5000, 5000, 5000};
    }
    return {};
}
