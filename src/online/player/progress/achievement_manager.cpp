#include "online/player/progress/achievement_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "online/backend/achievement_client.h"
#include "online/backend/game_client_event.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"

namespace {

constexpr const char* TabNames[] = {"MAP", "BUFF", "CARD", "HERO", "ENEMY", "BUILDING"};

struct ClaimedAchievement {
    std::string achievement_key, achievement_tab;
    int accu_game_time = 0, max_game_level = 0, max_story_mode_level = 0;
    RECORD(ClaimedAchievement, achievement_key, achievement_tab, accu_game_time, max_game_level, max_story_mode_level)
};

template <typename Item>
void AddOnce(std::vector<Item>& items, const Item& item) {
    if (!std::ranges::count(items, item)) items.push_back(item);
}

}  // namespace

AchievementManager::AchievementManager(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _events(account.Get<GameClientEvent>()),
      _assets(account.Get<GamePaymentManager>()) {
    _calls.KeepFresh([this] { return InitAchievements(); });
}

Task<bool> AchievementManager::InitAchievements() {
    const auto fetched = co_await _calls.Fetch(Hints::Hidden, &AchievementClient::GetUserAchievementsAsync);
    if (!fetched.Succeeded()) co_return false;
    _achievements.clear();
    OnAchievementChanged(fetched.reply);
    co_return true;
}

const UserAchievement* AchievementManager::GetUserAchievement(int configId, const std::string& target) const {
    const auto found = _achievements.find({configId, target});
    return found == _achievements.end() ? nullptr : &found->second;
}

template <typename Fits>
int AchievementManager::CountClaimable(Fits fits) const {
    return int(std::ranges::count_if(_achievements, [&](const auto& entry) {
        const UserAchievement& state = entry.second;
        const AchievementConfig* row = _tables.Get<AchievementConfig>().At(state.ConfigId);
        return row && fits(*row) && !state.Received && size_t(state.CurrentIndex) < row->progress_list.size() &&
               state.Progress >= row->progress_list[size_t(state.CurrentIndex)];
    }));
}

int AchievementManager::GetCanReceiveRewardCount() const {
    return CountClaimable([](const AchievementConfig&) { return true; });
}

int AchievementManager::GetCanReceiveRewardCount(AchievementType type) const {
    return CountClaimable([type](const AchievementConfig& row) { return row.type == type; });
}

std::vector<AchievementType> AchievementManager::GetAchievememtTypes() const {
    std::vector<AchievementType> types;
    for (const AchievementConfig& row : _tables.Get<AchievementConfig>()) AddOnce(types, row.type);
    return types;
}

std::vector<std::string> AchievementManager::GetAchievementKeysByType(AchievementType type) const {
    std::vector<std::string> keys;
    for (const AchievementConfig& row : _tables.Get<AchievementConfig>()) {
        if (row.type == type) AddOnce(keys, row.key);
    }
    return keys;
}

Task<bool> AchievementManager::GetAchievementReward(int configId, std::string target) {
    const auto claimed =
        co_await _calls.Change(Hints::Shown, &AchievementClient::GetAchievementRewardAsync, configId, target);
    if (!claimed.Succeeded()) co_return false;
    claimed.reply.Achievement ? OnAchievementChanged({*claimed.reply.Achievement}) : _calls.Doubt();
    if (!_assets.UnpackAssetChange(claimed.reply.AssetsChange)) co_return false;

    using Key = UserRemoteDataUtils::Key;
    const auto& remote = _account.Need<UserRemoteDataUtils>();
    const AchievementConfig* row = _tables.Get<AchievementConfig>().At(configId);
    const ClaimedAchievement event{
        fmt::format("{}_target", configId),     row ? TabNames[int(row->type)] : "", remote.GetInt(Key::ACCU_GAME_TIME),
        remote.GetInt(Key::HIGHEST_PASS_LEVEL), remote.GetInt(Key::MAX_STORY_LEVEL),
    };
    _analytics.Track("claim_achievement_reward", event);
    co_return true;
}

void AchievementManager::OnAchievementChanged(const std::vector<UserAchievement>& changed) {
    for (const UserAchievement& state : changed) _achievements[{state.ConfigId, state.Target}] = state;
    _events.OnAchievementChanged.Raise();
}
