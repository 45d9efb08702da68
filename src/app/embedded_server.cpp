#include "embedded_server.h"

#include "engine/files/folders.h"
#include "engine/task/workers.h"
#include "server/server.h"
#include "sim/core/consts.h"

namespace {

std::unique_ptr<Server> OpenServer(const Folders& folders) {
    return std::make_unique<Server>(ServerSettings{.data = folders.persistent / "server",
                                                   .content = folders.readOnly / "server",
                                                   .tables = folders.readOnly / Consts::CommonConfigName,
                                                   .keepsBackup = true});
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

Task<std::string> EmbeddedServer::Open() {
    _server = co_await _app.Need<Workers>().Run(OpenServer, _app.Need<Folders>());
    co_return _server->Url();
}
