#include "online/player/player_sign_in.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>

#include "engine/base/log.h"
#include "engine/random/random.h"
#include "engine/task/waiting.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/services_start.h"
#include "online/player/calls/account_calls.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"

namespace {

// Signs in without asking the player. An account with a password can only renew its session.
Task<LoginGenericResult> LoginUnasked(AccountSdk& accounts) {
    const bool needsPassword = IsPasswordKind(accounts.StateManager.Config.GetDefaultGrantTypeKey());
    return needsPassword ? accounts.Renew() : accounts.Login({.DisableLoadingScreen = true});
}

std::string WhyNotSignedIn(const LoginFailure& failure) {
    const std::optional<Errors::ApiException> call = ServiceErrorOf(failure);
    if (call && call->FailedBy(HttpFailure::Kind::Untrusted))
        return "the server's certificate does not fit. Give the address and the --pin that the server prints.";
    if (failure.Error == LoginErrorCode::Timeout) return "the server does not answer.";
    if (!failure.Description.empty()) return failure.Description;
    return failure.Error == LoginErrorCode::Unauthenticated ? "there is no session to renew." : EnumName(failure.Error);
}

}  // namespace

std::string DrawPlayerName(std::string_view title) { return fmt::format("{}{}", title, Random().Int(1000, 100'000)); }

// Waits first while the account is fetched again, because it can't be changed meanwhile.
Task<ErrorKind> NameNewPlayer(Scope& account) {
    constexpr int Tries = 5;  // Another player may have the drawn name.
    ErrorKind error = ErrorKind::SUCCESS;
    co_await account.Need<AccountCalls>().Settled();
    for (int i = 0; i < Tries; ++i) {
        error = co_await account.Need<PlayerProfile>().AddUserInfo(DrawPlayerName());
        if (error != ErrorKind::USER_NAME_ALREADY_EXIST) break;
    }
    co_return error;
}

Task<> FetchAccount(Scope& account) {
    constexpr double FirstPause = 1, LongestPause = 30;  // Seconds.
    auto& player = account.Get<PlayerAccount>();
    for (double pause = FirstPause;; pause = std::min(2 * pause, LongestPause)) {
        ErrorKind error = co_await player.Fetch();
        if (error == ErrorKind::NO_USER_RECORDS) error = co_await NameNewPlayer(account);
        if (error == ErrorKind::SUCCESS) error = co_await player.Fetch();
        if (error == ErrorKind::SUCCESS) co_return;
        LogInfo("The account is not fetched yet: {}", EnumName(error));
        co_await account.Need<MainThread>().Delay(pause);
    }
}

Task<> SignInPlayer(Scope& app) {
    const PandrelService* services = co_await StartServices(app);
    app.Need<ServerTimeManager>().Init();  // Needed even without an account.
    const LoginGenericResult result = co_await LoginUnasked(*services->Accounts);
    if (!result.IsOk()) co_return LogWarning("Not signed in: {}", WhyNotSignedIn(result.Error()));
    fmt::print("Signed in as player {}\n", result.Data().User.PlayerId);
    const Task<> fetching = FetchAccount(services->Accounts->StateManager.AccountScope());
    const Task<> longEnough = app.Need<MainThread>().Delay(10);
    co_await AnyOf(fetching, longEnough);
}
