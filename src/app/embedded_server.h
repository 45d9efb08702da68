#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class Server;

// The server that runs inside the game, on loopback, with its data in the player's folder. It opens on a worker while
// the frames go on.
class EmbeddedServer : public Owner {
public:
    explicit EmbeddedServer(Scope& app);
    ~EmbeddedServer();

    // Its address, once it is open. Throws what is in the way; the next call tries again.
    Task<std::string> Url();

    // For the next start. Only once it is open.
    void RememberPort();

private:
    Task<std::string> Open();

    Scope& _app;
    std::unique_ptr<Server> _server;
    std::optional<Task<std::string>> _opening;
};
