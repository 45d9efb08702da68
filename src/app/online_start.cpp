#include "online_start.h"

#include <memory>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/files/folder_lock.h"
#include "engine/task/workers.h"
#include "online/backend/services_start.h"
#include "server/server.h"

namespace {

using EmbeddedServer = std::unique_ptr<Server>;

EmbeddedServer OpenEmbeddedServer(const Folders& folders) {
    return std::make_unique<Server>(ServerSettings{folders.persistent / "server", folders.readOnly / "server"});
}

Task<ServiceSettings> StartEmbeddedServer(Scope& app) {
    EmbeddedServer server = co_await app.Need<Workers>().Run(OpenEmbeddedServer, app.Need<Folders>());
    co_return ServiceSettings::ForEmbeddedServer(app.Make<EmbeddedServer>(std::move(server))->Url());
}

// The game has no window yet to type a password into, so such an account can only be renewed.
Task<LoginGenericResult> SignInUnasked(AccountSdk& accounts) {
    const bool needsPassword = IsPasswordKind(accounts.StateManager.Config.GetDefaultGrantTypeKey());
    return needsPassword ? accounts.Renew() : accounts.Login();
}

}  // namespace

Task<> GoOnline(Scope& app, std::optional<ServiceSettings> namedServer) {
    try {
        if (!namedServer) namedServer = co_await StartEmbeddedServer(app);
        app.Make<ServiceSettings>(std::move(*namedServer));
        const PandrelService* services = co_await StartServices(app);
        const LoginGenericResult result = co_await SignInUnasked(*services->Accounts);
        if (result.IsOk()) co_return LogInfo("Signed in as player {}", result.Data().User.PlayerId);
        LogWarning("Not signed in: {}", EnumName(result.Error().Error));
    } catch (const FolderInUse&) {
        LogWarning("Not signed in: another game uses this folder. Give this one its own with --data.");
    } catch (const std::exception&) {
        LogFailure("Not signed in", std::current_exception());
    }
}
