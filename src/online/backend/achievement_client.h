/*
 * Fetches the player's achievements and claims an achievement's reward, handing both calls to the
 * inherited Call; an absent configId or target is not sent.
 */
#pragma once

#include <utility>

#include "online/backend/backend_client.h"
#include "online/backend/progress_messages.h"

struct AchievementClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserAchievementsAsync() const { return Call(AchievementApi::GetUserAchievements); }
    auto GetAchievementRewardAsync(std::optional<int> configId, std::optional<std::string> target) const {
        return Call(AchievementApi::GetAchievementReward, {configId, std::move(target)});
    }
};
