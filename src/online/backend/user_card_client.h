#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/store_messages.h"

struct UserCardClient : BackendClient {
    using BackendClient::BackendClient;
    auto UpgradeCardAsync(std::optional<int> cardId, std::optional<bool> oneKey) const {
        return Call(UserCardApi::UpgradeCard, {cardId, oneKey});
    }
    auto GetDailyCardPoolAsync(std::optional<int> timeZoneOffset) const {
        return Call(UserCardApi::GetDailyCardPool, {timeZoneOffset});
    }
};
