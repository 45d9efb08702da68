#include "online_start.h"

#include <fmt/core.h>

#include <memory>
#include <string>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/files/folder_lock.h"
#include "engine/random/random.h"
#include "engine/task/workers.h"
#include "online/backend/services_start.h"
#include "online/player/player_account.h"
#include "online/player/player_profile.h"
#include "server/server.h"
#include "sim/core/consts.h"

namespace {

using EmbeddedServer = std::unique_ptr<Server>;

EmbeddedServer OpenEmbeddedServer(const Folders& folders) {
    return std::make_unique<Server>(ServerSettings{folders.persistent / "server", folders.readOnly / "server",
                                                   folders.readOnly / Consts::CommonConfigName});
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

// He can't be asked for a name yet.
Task<ErrorKind> NameNewPlayer(Scope& account) {
    constexpr int Tries = 5;  // Somebody may have the name.
    ErrorKind error = ErrorKind::SUCCESS;
    for (int i = 0; i < Tries; ++i) {
        const std::string name = fmt::format("Mayor{}", Random().Int(1000, 1'000'000));
        error = co_await account.Need<PlayerProfile>().AddUserInfo(name);
        if (error != ErrorKind::USER_NAME_ALREADY_EXIST) break;
    }
    co_return error;
}

Task<> FetchAccount(Scope& account) {
    auto& player = account.Get<PlayerAccount>();
    ErrorKind error = co_await player.Fetch();
    if (error == ErrorKind::NO_USER_RECORDS) error = co_await NameNewPlayer(account);
    if (error == ErrorKind::SUCCESS) error = co_await player.Fetch();
    if (error != ErrorKind::SUCCESS) LogInfo("The account is not fetched: {}", EnumName(error));
}

std::string WhyNotSignedIn(const LoginFailure& failure) {
    const std::optional<Errors::ApiException> call = ServiceErrorOf(failure);
    if (call && call->FailedBy(HttpFailure::Kind::Untrusted))
        return "the server's certificate is not trusted. Give --pin as that server prints it.";
    if (failure.Error == LoginErrorCode::Timeout) return "the server does not answer.";
    if (!failure.Description.empty()) return failure.Description;
    return failure.Error == LoginErrorCode::Unauthenticated ? "there is no session to renew." : EnumName(failure.Error);
}

}  // namespace

Task<> GoOnline(Scope& app, std::optional<ServiceSettings> namedServer) {
    try {
        if (!namedServer) namedServer = co_await StartEmbeddedServer(app);
        const ServiceSettings& server = app.Make<ServiceSettings>(std::move(*namedServer));
        app.Make<FolderLock>(
            server.ServerFolder(app.Need<Folders>()));  // Two games would write over each other's cache.
        const PandrelService* services = co_await StartServices(app);
        const LoginGenericResult result = co_await SignInUnasked(*services->Accounts);
        if (!result.IsOk()) co_return LogWarning("Not signed in: {}", WhyNotSignedIn(result.Error()));
        fmt::print("Signed in as player {}\n", result.Data().User.PlayerId);
        co_await FetchAccount(services->Accounts->StateManager.AccountScope());
    } catch (const FolderInUse&) {
        LogWarning("Not signed in: another game uses this folder. Give this one its own with --data.");
    } catch (const std::exception&) {
        LogFailure("Not signed in", std::current_exception());
    }
}
