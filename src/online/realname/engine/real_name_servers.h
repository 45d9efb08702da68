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

// Finds the address of the server that stores the identities.
class RealNameServers : public Owner {
public:
    explicit RealNameServers(Scope& app);

    // Call it before each request about identities. If it finds no address, the next call tries again.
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
