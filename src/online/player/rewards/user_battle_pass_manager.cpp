#include "online/player/rewards/user_battle_pass_manager.h"

#include <utility>

#include "online/backend/backend_clients.h"
#include "online/backend/game_client_event.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/mall/iap_manager.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/row_lookups.h"

namespace {

struct ClaimedPassReward {
    int battle_pass_num = -1, battle_pass_level = 0;
    std::string battle_pass_type;
    bool is_super_pass = false;
    std::vector<RewardEntry> rewards_oa;
    RECORD(ClaimedPassReward, battle_pass_num, battle_pass_level, battle_pass_type, is_super_pass, rewards_oa)
};

bool PlaysSeason(const Scope& account) {
    return account.Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::BATTLE_PASS_UNLOCK) > 0;
}

}  // namespace

UserBattlePassManager::UserBattlePassManager(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _events(account.Get<GameClientEvent>()),
      _assets(account.Get<GamePaymentManager>()),
      _purchases(account.Get<IapManager>()) {
    _calls.KeepFresh([this] { return FetchUserBattlePassInfo(); });
}

Task<bool> UserBattlePassManager::FetchUserBattlePassInfo() {
    auto fetched = co_await _calls.Fetch(Hints::Hidden, &UserBattlePassClient::FetchBattlePassInfoAsync);
    if (!fetched.Succeeded()) co_return false;
    _info = std::move(fetched.reply);
    _events.OnUserBattlePassInfoChanged.Raise();
    co_return true;
}

Task<std::optional<GeneralReward>> UserBattlePassManager::ClaimReward(BattlePassConfig level, int track) {
    const bool firstPass = level.pass_id < 0;
    const auto claimed = co_await _calls.Change(Hints::Shown, &UserBattlePassClient::ClaimBattlePassRewardsAsync,
                                                firstPass, level.level, track);
    if (!claimed.Succeeded()) co_return std::nullopt;
    claimed.reply.NewBattlePassInfo ? SetBattlePassInfo(firstPass, *claimed.reply.NewBattlePassInfo) : _calls.Doubt();
    const TakeRewardResult result = claimed.reply.RewardResult.value_or(TakeRewardResult());
    if (!_assets.UnpackAssetChange(result.AssetsChange)) co_return std::nullopt;

    const GeneralReward reward = result.Reward.value_or(GeneralReward());
    const bool season = PlaysSeason(_account);
    const int number = season && _info && _info->BattlePass ? _info->BattlePass->PassId : -1;
    const ClaimedPassReward event{number, GetCurrentBattlePassLevel(), season ? "battle_pass" : "first_pass", track > 0,
                                  RewardEntries(_tables, reward)};
    _analytics.Track("claim_battle_pass_rewards", event);
    co_return reward;
}

Task<bool> UserBattlePassManager::BuySuperPass(bool firstPass) {
    const std::string product(firstPass ? IapManager::IAPFirstPass0 : IapManager::IAPBattlePass0);
    const bool bought = co_await _purchases.Purchase(product);
    std::optional<UserBattlePassInfo> pass;
    if (_info) pass = firstPass ? _info->FirstPass : _info->BattlePass;
    if (bought && pass) {
        ++pass->SuperPassLevel;
        SetBattlePassInfo(firstPass, *pass);
    }
    co_return bought;
}

int UserBattlePassManager::GetCurrentBattlePassLevel() const {
    const std::optional<UserBattlePassInfo> none;
    const bool season = PlaysSeason(_account);
    const auto& pass = !_info ? none : season ? _info->BattlePass : _info->FirstPass;
    if (!pass) return 0;
    return GetBattlePassLevel(season ? GetBattlePassConfig(_tables, pass->PassId) : GetFirstPassConfig(_tables),
                              pass->Exp);
}

void UserBattlePassManager::SetBattlePassInfo(bool firstPass, UserBattlePassInfo info) {
    if (!_info) return;
    (firstPass ? _info->FirstPass : _info->BattlePass) = std::move(info);
    _events.OnUserBattlePassInfoChanged.Raise();
}
