#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class Server;

// The server that runs inside the game, on loopback.
class EmbeddedServer : public Owner {
public:
    explicit EmbeddedServer(Scope& app);
    ~EmbeddedServer();

    // Returns the server's address once it is open. Throws if it can't be opened. The next call tries again.
    Task<std::string> Url();

    // Saves the port for the next start. The server must be open.
    void RememberPort();

private:
    Task<std::string> Open();

    Scope& _app;
    std::unique_ptr<Server> _server;
    std::optional<Task<std::string>> _opening;
};
