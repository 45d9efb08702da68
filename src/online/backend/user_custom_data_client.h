#pragma once

#include <cstdint>
#include <string>

#include "engine/task/task.h"

// What the backend keeps of an account's small values: keys and values in turn, separated by "|".
struct UserCustomData {
    int64_t playerId = 0;
    std::string intData;  // Numbers.
    std::string strData;  // Texts.
};

// Replaces those of the signed-in account. The task fails when the backend does not confirm it.
class UserCustomDataClient {
public:
    virtual ~UserCustomDataClient() = default;
    virtual Task<int> SetUserIntDataAsync(std::string userData) = 0;
    virtual Task<int> SetUserStringDataAsync(std::string userData) = 0;
};
