#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/progress_messages.h"

struct UserBattlePassClient : BackendClient {
    using BackendClient::BackendClient;
    auto FetchBattlePassInfoAsync() const { return Call(UserBattlePassApi::FetchBattlePassInfo); }
    auto ClaimBattlePassRewardsAsync(std::optional<bool> firstPass, std::optional<int> passLevel,
                                     std::optional<int> superPassLevel) const {
        return Call(UserBattlePassApi::ClaimBattlePassRewards, {firstPass, passLevel, superPassLevel});
    }
};
