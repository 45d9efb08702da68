/*
 * Forwards the level requests to the inherited Call, and passes an empty level on instead of
 * choosing a default.
 */
#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/profile_messages.h"

struct UserLevelClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserLevelInfoAsync() const { return Call(UserLevelApi::GetUserLevelInfo); }
    auto ClaimLevelRewardAsync(std::optional<int> level) const { return Call(UserLevelApi::ClaimLevelReward, {level}); }
};
