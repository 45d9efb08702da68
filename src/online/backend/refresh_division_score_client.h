#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/division_messages.h"

// Settles the divisions at once, for the operator of a server. The game does not call it.
struct RefreshDivisionScoreClient : BackendClient {
    using BackendClient::BackendClient;
    auto RefreshDivisionAsync() const { return Call(RefreshDivisionScoreApi::RefreshDivision); }
};
