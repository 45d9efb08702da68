#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/division_messages.h"

// Lets the operator of a server settle all ended ranking periods. The game does not call it.
struct RefreshDivisionScoreClient : BackendClient {
    using BackendClient::BackendClient;
    auto RefreshDivisionAsync() const { return Call(RefreshDivisionScoreApi::RefreshDivision); }
};
