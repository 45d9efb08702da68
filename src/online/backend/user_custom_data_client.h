#pragma once

#include <string>

#include "engine/task/task.h"
#include "online/backend/profile_messages.h"

// Replaces those of the signed-in account. The task fails when the backend does not confirm it.
class UserCustomDataClient {
public:
    virtual ~UserCustomDataClient() = default;
    virtual Task<int> SetUserIntDataAsync(std::string userData) = 0;
    virtual Task<int> SetUserStringDataAsync(std::string userData) = 0;
};
