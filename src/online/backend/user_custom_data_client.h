#pragma once

#include <utility>

#include "online/backend/backend_client.h"
#include "online/backend/profile_messages.h"

struct UserCustomDataClient : BackendClient {
    using BackendClient::BackendClient;
    auto SetUserIntDataAsync(std::optional<std::string> userData) const {
        return Call(UserCustomDataApi::SetUserIntData, {std::move(userData)});
    }
    auto SetUserStringDataAsync(std::optional<std::string> userData) const {
        return Call(UserCustomDataApi::SetUserStringData, {std::move(userData)});
    }
    auto FetchUserDataAsync() const { return Call(UserCustomDataApi::FetchUserData); }
};
