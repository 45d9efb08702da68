#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/division_messages.h"

// For whoever keeps a server: the game has none.
struct RefreshDivisionScoreClient : BackendClient {
    using BackendClient::BackendClient;
    auto RefreshDivisionAsync() const { return Call(RefreshDivisionScoreApi::RefreshDivision); }
};
