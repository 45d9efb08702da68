/*
 * Looks up a device's score from its SoC and GPU names, which are moved into the query in that
 * order.
 */
#pragma once

#include <utility>

#include "online/backend/backend_client.h"
#include "online/backend/game_messages.h"

struct DeviceCollectionClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetDeviceScoreAsync(std::optional<std::string> socName, std::optional<std::string> gpuName) const {
        return Call(DeviceCollectionApi::GetDeviceScore, {std::move(socName), std::move(gpuName)});
    }
};
