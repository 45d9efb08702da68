#include "embedded_server.h"

#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/task/workers.h"
#include "server/server.h"
#include "sim/core/consts.h"

namespace {

constexpr const char* LastPortKey = "EMBEDDED_SERVER_PORT";

// Reuses the last port if it is free, so that old links to the server's pages still work.
std::unique_ptr<Server> OpenServer(const Folders& folders, int lastPort) try {
    return std::make_unique<Server>(ServerSettings{.data = folders.persistent / "server",
                                                   .content = folders.readOnly / "server",
                                                   .tables = folders.readOnly / Consts::CommonConfigName,
                                                   .port = lastPort,
                                                   .keepsBackup = true});
} catch (const std::exception&) {
    if (lastPort == 0) throw;
    return OpenServer(folders, 0);
}

}  // namespace

EmbeddedServer::EmbeddedServer(Scope& app) : _app(app), _opening(Open()) {}
EmbeddedServer::~EmbeddedServer() = default;

Task<std::string> EmbeddedServer::Url() {
    if (!_opening) _opening = Open();
    try {
        co_return co_await *_opening;
    } catch (...) {
        _opening.reset();
        throw;
    }
}

void EmbeddedServer::RememberPort() { _app.Need<Preferences>().SetInt(LastPortKey, _server->Port()); }

Task<std::string> EmbeddedServer::Open() {
    const int lastPort = _app.Need<Preferences>().GetInt(LastPortKey);
    _server = co_await _app.Need<Workers>().Run(OpenServer, _app.Need<Folders>(), lastPort);
    co_return _server->Url();
}
