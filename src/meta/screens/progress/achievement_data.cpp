#include "meta/screens/progress/achievement_data.h"

#include <algorithm>
#include <tuple>

#include "online/player/progress/achievement_manager.h"
#include "sim/data/lookups/achievement_lookups.h"

namespace {

int SortOrder(const UserAchievement* state, const AchievementConfig& row) {
    if (!state) return 4;
    if (state->Received) return 3;
    return IsClaimable(state, row) ? 1 : 2;
}

}  // namespace

const UserAchievement* AchievementData::Find(const AchievementManager& achievements) const {
    return achievements.GetUserAchievement(Config->id, target);
}

IconNode AchievementData::MakeIconNode(Scope& scope) const {
    const std::string& key = Config->key;
    if (key == "build_building") return BuildingIconNode(scope, std::stoi(target));
    if (key == "soldier_use") return SoldierIconNode(scope, target);
    if (key == "map_buff_use") return LeaderBuffIconNode(scope, std::stoi(target));
    if (key == "game_buff_use") return GameBuffIconNode(scope, std::stoi(target));
    if (key == "enemy_kill") return EnemyIconNode(scope, target);
    if (key == "hero_win_game") return HeroIconNode(scope, std::stoi(target));
    if (key == "map_clear") return MapIconNode(scope, target);
    return {};
}

std::pair<int, int> GetProgressAndTarget(const UserAchievement& state, const AchievementConfig& row) {
    const size_t stage = std::min(size_t(state.CurrentIndex), row.progress_list.size() - 1);
    return {state.Progress, row.progress_list[stage]};
}

bool IsClaimable(const UserAchievement* state, const AchievementConfig& row) {
    if (!state || state->Received) return false;
    const auto [progress, need] = GetProgressAndTarget(*state, row);
    return progress >= need;
}

std::vector<AchievementData> GetAchievementList(const Configurator& tables, const AchievementManager& achievements,
                                                AchievementType type) {
    std::vector<AchievementData> list;
    for (const std::string& key : achievements.GetAchievementKeysByType(type)) {
        for (const std::string& target : GetAchievementTargetListByKey(tables, key)) {
            const AchievementConfig* row = GetAchievementConfig(tables, key, target);
            if (row) list.push_back({row, target});
        }
    }
    const auto order = [&](const AchievementData& one) {
        return std::tuple(SortOrder(one.Find(achievements), *one.Config), std::string_view(one.target),
                          std::string_view(one.Config->key));
    };
    std::ranges::sort(list, {}, order);
    return list;
}
