#pragma once

#include <optional>

#include "engine/task/task.h"
#include "online/platform/http/http_message.h"
#include "online/updates/request_result.h"
#include "sim/data/server_dynamic_config.h"

class Scope;

// What the server has told about its files; a default without a "Dynamic" from it.
ServerDynamicConfig ListOfServer(Scope& app);

// How an update ends when the list lacks what every list has.
RequestOutcome WrongList();

// Fetches a file that the server lists. It may lie elsewhere, and take longer than a call of a service.
Task<HttpOutcome> FetchListedFile(Scope& app, HttpRequest request);
