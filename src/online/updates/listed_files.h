#pragma once

#include <optional>

#include "engine/task/task.h"
#include "online/platform/http/http_message.h"
#include "online/updates/request_result.h"
#include "sim/data/server_dynamic_config.h"

class Scope;

// Returns the server's list of its files. Empty if the server has sent none.
ServerDynamicConfig ListOfServer(Scope& app);

// The outcome of an update if the server's list is incomplete.
RequestOutcome WrongList();

// Fetches a file that the server lists. It may be on another server.
Task<HttpOutcome> FetchListedFile(Scope& app, HttpRequest request);
