#include "online/backend/server_utils.h"

#include "engine/base/log.h"
#include "engine/text/rich_text.h"
#include "engine/time/wall_clock.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/backend/client_version_client.h"
#include "online/platform/kit/storage/disk_space.h"
#include "online/services/service_settings.h"

ServerUtils::ServerUtils(Scope& app) : _app(app), _clock(app.Get<WallClock>()) {}

Task<std::pair<bool, int64_t>> ServerUtils::GetCurrentTimeStamp(Hints hints) {
    const auto& client = _app.Need<ClientVersionClient>();
    const CallOutcome<int64_t> time = co_await ToCommonObservable(client.GetTimeStampAsync(), hints);
    co_return std::pair(time.Succeeded(), time.Succeeded() ? time.reply : GetCurrentTimeStampLocal());
}

Task<std::pair<bool, int64_t>> ServerUtils::GetCurrentTimeStampMillisecond() {
    const auto& client = _app.Need<ClientVersionClient>();
    const CallOutcome<int64_t> time =
        co_await ToCommonObservable(client.GetTimeStampMillisecondsAsync(), Hints::Hidden);
    co_return std::pair(time.Succeeded(), time.Succeeded() ? time.reply : GetCurrentTimeStampMillisecondLocal());
}

int64_t ServerUtils::GetCurrentTimeStampLocal() const { return _clock.UtcNow().UnixSeconds(); }

int64_t ServerUtils::GetCurrentTimeStampMillisecondLocal() const { return _clock.UtcNow().UnixMilliseconds(); }

void ServerUtils::Tell(std::string_view text) {
    if (!text.empty()) OnHint.Raise(std::string(text));
}

// Turns a failure into an ErrorKind, and can explain it to the player.
ErrorKind ServerUtils::Explain(const Errors::ApiException& failure, Hints hints) {
    const auto error = ErrorKind(failure.Result.Error);
    // A refusal without an error number has a 0, which would mean success.
    if (!failure.IsRefusal || error == ErrorKind::SUCCESS) return ExplainNoAnswer(failure, hints);
    LogInfo("The backend refuses: {}", EnumName(error));
    if (hints == Hints::Shown) Tell(ErrorHandler::GetErrorMessage(error));
    return error;
}

ErrorKind ServerUtils::ExplainNoAnswer(const Errors::ApiException& failure, Hints hints) {
    LogInfo("{}", Miscs::GetVantorFormatStacktrace(failure));
    if (hints != Hints::Hidden && !(failure.IsRefusal && HasBeenSignedOut())) Tell(WhyNoAnswer("服务器连接超时"));
    return ErrorKind::TEMPORARY_UNAVAILABLE;
}

std::string_view ServerUtils::WhyNoAnswer(std::string_view usualReason) const {
    const auto* server = _app.Find<ServiceSettings>();
    const bool isOwnDiskFull = server && server->IsEmbedded() && IsDiskFull(_app.Need<Folders>());
    return isOwnDiskFull ? "磁盘空间不足，请清理后重试。" : usualReason;
}

// True if nobody is signed in. The title screen then tells the player why.
bool ServerUtils::HasBeenSignedOut() const {
    const auto* accounts = _app.Find<AccountStateManager>();
    return accounts && !accounts->HasLoggedIn();
}
