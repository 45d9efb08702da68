#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/division_messages.h"

// Lets whoever runs a server settle the divisions now. The game does not call it.
struct RefreshDivisionScoreClient : BackendClient {
    using BackendClient::BackendClient;
    auto RefreshDivisionAsync() const { return Call(RefreshDivisionScoreApi::RefreshDivision); }
};
