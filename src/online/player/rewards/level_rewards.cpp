#include "online/player/rewards/level_rewards.h"

#include <algorithm>

#include "online/backend/user_level_client.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "sim/math/bits_utils.h"

LevelRewards::LevelRewards(Scope& account)
    : _tables(account.Need<Configurator>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _level(account.Get<AccountLevel>()),
      _assets(account.Get<GamePaymentManager>()) {}

bool LevelRewards::HasUserLevelReward() const {
    return std::ranges::any_of(_tables.Get<UserLevelConfig>(), [this](const UserLevelConfig& row) {
        return !row.item_list.empty() && IsClaimable(row.level);
    });
}

bool LevelRewards::IsClaimable(int level) const {
    const auto& reached = _level.LevelInfo();
    return reached && level > 0 && level <= reached->Level && BitsUtils::GetNthBits(reached->RewardStatus, level) == 0;
}

Task<std::optional<GeneralReward>> LevelRewards::Claim(int level) {
    const auto claimed = co_await _calls.Change(Hints::Shown, &UserLevelClient::ClaimLevelRewardAsync, level);
    if (!claimed.Succeeded()) co_return std::nullopt;
    claimed.reply.LevelInfo ? _level.SetLevelInfo(*claimed.reply.LevelInfo) : _calls.Doubt();
    if (!_assets.UnpackAssetChange(claimed.reply.AssetsChange)) co_return std::nullopt;
    const GeneralReward reward = claimed.reply.GeneralReward.value_or(GeneralReward());
    TrackAssetChanges(_analytics, _tables, "level_up", reward);
    co_return reward;
}
