#include "online/player/rewards/user_battle_pass_manager.h"

#include <algorithm>
#include <utility>

#include "online/backend/game_client_event.h"
#include "online/backend/user_battle_pass_client.h"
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

struct BattlePassLevelUp {
    int battle_pass_level_after = 0, battle_pass_level_before = 0;
    std::string battle_pass_type;
    int battle_pass_num = -1;
    bool is_super_pass = false;
    RECORD(BattlePassLevelUp, battle_pass_level_after, battle_pass_level_before, battle_pass_type, battle_pass_num,
           is_super_pass)
};

struct PassPageVisit {
    std::string battle_pass_type;
    int battle_pass_level = 0;
    RECORD(PassPageVisit, battle_pass_type, battle_pass_level)
};

// Returns -1 if there is none.
int FirstClaimableLevel(const std::vector<const BattlePassConfig*>& levels,
                        const std::optional<UserBattlePassInfo>& pass) {
    if (!pass) return -1;
    const auto rewards = GetClaimableRewards(levels, pass->Exp, pass->ClaimStatus, pass->SuperPassLevel);
    return rewards.empty() ? -1 : rewards.front().level;
}

}  // namespace

std::optional<BattlePassProgress> GetBattlePassProgress(const std::vector<const BattlePassConfig*>& pass, int exp) {
    const size_t reached = size_t(GetBattlePassLevel(pass, exp));
    if (reached == pass.size()) return std::nullopt;
    const int before = reached > 0 ? pass[reached - 1]->exp : 0;
    return BattlePassProgress{exp - before, pass[reached]->exp - before};
}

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
    SetBattlePassInfo(std::move(fetched.reply));
    co_return true;
}

void UserBattlePassManager::SetBattlePassInfo(FetchBattlePassInfoResult info) {
    _info = std::move(info);
    _events.OnUserBattlePassInfoChanged.Raise();
}

bool UserBattlePassManager::IsFirstPassComplete() const {
    const auto levels = GetFirstPassConfig(_tables);
    const int exp = _info ? _info->FirstPass.value_or(UserBattlePassInfo()).Exp : 0;
    return levels.empty() || exp >= levels.back()->exp;
}

bool UserBattlePassManager::IsSeasonPassUnlocked() const {
    return _account.Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::BATTLE_PASS_UNLOCK) > 0;
}

void UserBattlePassManager::UnlockSeasonPass() {
    _account.Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::BATTLE_PASS_UNLOCK, 1);
    _events.OnUserBattlePassInfoChanged.Raise();
}

Task<std::optional<GeneralReward>> UserBattlePassManager::ClaimReward(BattlePassConfig level, int track) {
    const bool firstPass = level.pass_id < 0;
    const auto claimed = co_await _calls.Change(Hints::NoAnswer, &UserBattlePassClient::ClaimBattlePassRewardsAsync,
                                                firstPass, level.level, track);
    if (!claimed.Succeeded()) {
        if (claimed.error != ErrorKind::TEMPORARY_UNAVAILABLE) co_await ExplainRefusal(claimed.error, level.pass_id);
        co_return std::nullopt;
    }
    claimed.reply.NewBattlePassInfo ? ReplacePass(firstPass, *claimed.reply.NewBattlePassInfo) : _calls.Doubt();
    const TakeRewardResult result = claimed.reply.RewardResult.value_or(TakeRewardResult());
    if (!_assets.UnpackAssetChange(result.AssetsChange)) co_return std::nullopt;

    const GeneralReward reward = result.Reward.value_or(GeneralReward());
    const bool season = IsSeasonPassUnlocked();
    const int number = season && _info && _info->BattlePass ? _info->BattlePass->PassId : -1;
    const ClaimedPassReward event{number, GetCurrentBattlePassLevel(), season ? "battle_pass" : "first_pass", track > 0,
                                  RewardEntries(_tables, reward)};
    _analytics.Track("claim_battle_pass_rewards", event);
    co_return reward;
}

// Tells the player that a reward was refused.
Task<> UserBattlePassManager::ExplainRefusal(ErrorKind error, int passId) {
    auto& server = _account.Need<ServerUtils>();
    if (error == ErrorKind::REWARD_CLAIMED) co_return server.Tell("该奖励已被领取！");
    co_await FetchUserBattlePassInfo();
    const bool isOver = passId >= 0 && _info && _info->BattlePass && _info->BattlePass->PassId != passId;
    server.Tell(isOver ? "新赛季已开始！" : ErrorHandler::GetErrorMessage(ErrorKind::TEMPORARY_UNAVAILABLE));
}

Task<bool> UserBattlePassManager::BuySuperPass(bool firstPass) {
    const std::string product(firstPass ? IapManager::IAPFirstPass0 : IapManager::IAPBattlePass0);
    const bool bought = co_await _purchases.Purchase(product);
    std::optional<UserBattlePassInfo> pass;
    if (_info) pass = firstPass ? _info->FirstPass : _info->BattlePass;
    if (bought && pass) {
        pass->SuperPassLevel = 1;
        ReplacePass(firstPass, *pass);
    }
    co_return bought;
}

int UserBattlePassManager::GetFirstFirstPassNotClaimedLevel() const {
    return _info ? FirstClaimableLevel(GetFirstPassConfig(_tables), _info->FirstPass) : -1;
}

int UserBattlePassManager::GetFirstBattlePassNotClaimedLevel() const {
    const auto& pass = _info ? _info->BattlePass : std::nullopt;
    return pass ? FirstClaimableLevel(GetBattlePassConfig(_tables, pass->PassId), pass) : -1;
}

int UserBattlePassManager::GetCurrentBattlePassLevel() const {
    const std::optional<UserBattlePassInfo> none;
    const bool season = IsSeasonPassUnlocked();
    const auto& pass = !_info ? none : season ? _info->BattlePass : _info->FirstPass;
    if (!pass) return 0;
    return GetBattlePassLevel(season ? GetBattlePassConfig(_tables, pass->PassId) : GetFirstPassConfig(_tables),
                              pass->Exp);
}

BattlePassProgress UserBattlePassManager::GetCurrentProgress() const {
    const UserBattlePassInfo none;
    const auto firstLevels = GetFirstPassConfig(_tables);
    const int firstExp = _info ? _info->FirstPass.value_or(none).Exp : 0;
    if (const auto first = GetBattlePassProgress(firstLevels, firstExp)) return *first;
    const UserBattlePassInfo season = _info ? _info->BattlePass.value_or(none) : none;
    const auto levels = GetBattlePassConfig(_tables, season.PassId);
    if (const auto progress = GetBattlePassProgress(levels, season.Exp)) return *progress;
    const int before = levels.size() > 1 ? levels[levels.size() - 2]->exp : 0;
    const int span = levels.empty() ? 1 : std::max(1, levels.back()->exp - before);
    return {span, span};
}

void UserBattlePassManager::ReportLevel() {
    using Key = UserRemoteDataUtils::Key;
    auto& remote = _account.Need<UserRemoteDataUtils>();
    const int last = remote.GetInt(Key::LAST_BATTLE_PASS_LEVEL), level = GetCurrentBattlePassLevel();
    if (!_info || level == last) return;
    remote.SetInt(Key::LAST_BATTLE_PASS_LEVEL, level);
    const bool season = IsSeasonPassUnlocked();
    const UserBattlePassInfo pass = (season ? _info->BattlePass : _info->FirstPass).value_or(UserBattlePassInfo());
    const BattlePassLevelUp event{level, last, season ? "battle_pass" : "first_pass", season ? pass.PassId : -1,
                                  pass.SuperPassLevel > 0};
    _analytics.Track("battle_pass_level_up", event);
}

void UserBattlePassManager::ReportVisit() const {
    const PassPageVisit visit{IsSeasonPassUnlocked() ? "battle_pass" : "first_pass", GetCurrentBattlePassLevel()};
    _analytics.Track("enter_battle_pass_page", visit);
}

void UserBattlePassManager::ReplacePass(bool firstPass, UserBattlePassInfo info) {
    if (!_info) return;
    (firstPass ? _info->FirstPass : _info->BattlePass) = std::move(info);
    _events.OnUserBattlePassInfoChanged.Raise();
}
