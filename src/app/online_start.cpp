/*
 * Decides which services the game uses, stores them in the app's scope and then signs the player
 * in. When no server was named, one is built inside the game first, and its address supplies the
 * settings. Standard exceptions from these steps end as a log entry here and do not reach the
 * caller.
 */
#include "online_start.h"

#include <memory>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/files/folder_lock.h"
#include "engine/task/workers.h"
#include "online/player/player_sign_in.h"
#include "server/server.h"
#include "sim/core/consts.h"

namespace {

using EmbeddedServer = std::unique_ptr<Server>;

EmbeddedServer OpenEmbeddedServer(const Folders& folders) {
    return std::make_unique<Server>(ServerSettings{folders.persistent / "server", folders.readOnly / "server",
                                                   folders.readOnly / Consts::CommonConfigName});
}

Task<ServiceSettings> StartEmbeddedServer(Scope& app) {
    // Constructed by the workers while this coroutine waits, so opening the server does not hold
    // up the frames.
    EmbeddedServer server = co_await app.Need<Workers>().Run(OpenEmbeddedServer, app.Need<Folders>());
    // The app's scope takes the server over, because the local pointer ends with this coroutine.
    co_return ServiceSettings::ForEmbeddedServer(app.Make<EmbeddedServer>(std::move(server))->Url());
}

}  // namespace

Task<> GoOnline(Scope& app, std::optional<ServiceSettings> namedServer) {
    try {
        if (!namedServer) namedServer = co_await StartEmbeddedServer(app);
        app.Make<ServiceSettings>(std::move(*namedServer));
        co_await SignInPlayer(app);
    } catch (const FolderInUse&) {
        LogWarning("Not signed in: another game uses this folder. Give this one its own with --data.");
    } catch (const std::exception&) {
        LogFailure("Not signed in", std::current_exception());
    }
}
