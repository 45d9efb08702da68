/*
 * Asks the backend for its time through two separate operations, the second of which is for
 * milliseconds.
 */
#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/game_messages.h"

struct ClientVersionClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetTimeStampAsync() const { return Call(ClientVersionApi::GetTimeStamp); }
    auto GetTimeStampMillisecondsAsync() const { return Call(ClientVersionApi::GetTimeStampMilliseconds); }
};
