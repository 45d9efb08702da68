#pragma once

#include <string>
#include <utility>

#include "online/services/service_client.h"

// Base of the clients of the game's backend, one for each of its controllers. The app's scope has them once
// PandrelService::AddArdentideIntegration has run. An argument that has no value is not sent. A call that is to be
// cancelled is made with Call itself.
struct BackendClient : ServiceClient {
    // Without a `baseUrl` it calls the server that all services share.
    explicit BackendClient(HttpClient& http, std::string baseUrl = "")
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Services.Ardentide", BackendJson}) {}
};
