#pragma once

#include <optional>

#include "engine/base/owner.h"
#include "engine/task/task.h"

class BaseApi;
class CommonAgent;
class KitLog;
class Random;
class RealNameSettings;
class Scope;

// Finds the server that knows the identities.
class RealNameServers : public Owner {
public:
    explicit RealNameServers(Scope& app);

    // Before each call to that server. What is not found is sought again at the next call.
    Task<> Init();

private:
    Task<> Seek();
    Task<bool> SeekLoginServer();

    BaseApi& _calls;
    CommonAgent& _common;
    RealNameSettings& _settings;
    Random& _random;
    KitLog& _log;
    std::optional<Task<>> _running;
};
