#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/progress_messages.h"

struct TaskClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetBeginnerTaskAsync() const { return Call(TaskApi::GetBeginnerTask); }
    auto TakeTaskRewardAsync(std::optional<int> index, std::optional<int> timeZoneOffset) const {
        return Call(TaskApi::TakeTaskReward, {index, timeZoneOffset});
    }
    auto TakeDayRewardAsync(std::optional<int> timeZoneOffset) const {
        return Call(TaskApi::TakeDayReward, {timeZoneOffset});
    }
};
