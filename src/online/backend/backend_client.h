#pragma once

#include <string>
#include <utility>

#include "online/services/service_client.h"

// Base of the backend's clients. Arguments without a value are not sent.
struct BackendClient : ServiceClient {
    // Without a `baseUrl`, calls the server that all services share.
    explicit BackendClient(HttpClient& http, std::string baseUrl = "")
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Services.Ardentide", BackendJson}) {}
};
