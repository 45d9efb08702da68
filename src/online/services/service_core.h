#pragma once

#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/result.h"
#include "engine/base/scope.h"
#include "online/platform/kit/config/game_config.h"
#include "online/platform/kit/storage/sdk_cache.h"
#include "online/services/agent_adaptor.h"
#include "online/services/sdk_context.h"
#include "online/services/sdk_http_client.h"
#include "online/services/small_clients.h"

ENUM(ServiceErrorKind, InternalError = 1, NetworkNotReachable, JsonSerializationError, UnknownError);
using FetchAnnouncementsErrorKind = ServiceErrorKind;
using FetchConfigurationsErrorKind = ServiceErrorKind;
using GetUtcDateTimeErrorKind = ServiceErrorKind;

struct GiftInfo {
    ::Guid Guid;
    std::string PayLoad;
};

struct ExchangeGiftCodeError {
    std::string Message;  // Shown to the player.
    int StatusCode = 0;
};

template <typename T>
using FetchConfigurationsResult = Result<T, Failure<FetchConfigurationsErrorKind>>;
using FetchAnnouncementsResult = Result<std::vector<AnnouncementOpenAPIModel>, Failure<FetchAnnouncementsErrorKind>>;
using GetUtcDateTimeResult = Result<DateTimeOffset, Failure<GetUtcDateTimeErrorKind>>;
using ExchangeGiftCodeResult = Result<GiftInfo, ExchangeGiftCodeError>;

// The shared parts of all services: identity, cache and HTTP client.
class PandrelServiceCore : public Owner {
public:
    // `language` is a name such as "Chinese". `config` must outlive this object.
    // The headers of `Context` are only sent after a call of `Context.PrepareHttpClient(Http())`.
    PandrelServiceCore(Scope& app, std::string language, GameConfig& config);

    // Waits for the platform's agents, and finds out which distribution this is.
    Task<> EnsureInitialized();

    HttpClient& Http() const { return Client.Client.AsHttpClient(); }

    // Returns the announcements that are valid at that time, in the server's order.
    Task<FetchAnnouncementsResult> FetchAnnouncements(DateTimeOffset serverTime) const;

    template <typename T>
    Task<FetchConfigurationsResult<T>> FetchServerDynamicConfig() const;

    Task<ExchangeGiftCodeResult> ExchangeAsync(std::string giftCode) const;

    Task<ApiResult<QuestionnaireInfo>> GetQuestionnaireAsync(std::string url) const;
    Task<ApiResult<std::string>> GetQuestionnaire(std::string url) const;  // Returns the URL to open.
    Task<bool> IsAnswered(std::string url);                                // False after any failure.

    // After any failure, returns the default, which lets everybody in.
    Task<DistroSetting> SyncDistroSetting() const;

    Task<GetUtcDateTimeResult> GetUtcDateTimeFromRemoteServerV2() const;
    Task<DateTimeOffset> GetUtcDateTimeFromRemoteServer() const;  // Throws on failure.

    static bool HasPassedOneDay(DateTime t1, DateTime t2);
    static bool IsAfterAndSameDay(DateTime t1, DateTime t2);
    static bool IsInSameWeek(DateTime t1, DateTime t2);  // Weeks begin on Monday.

    GameConfig& Config;
    SdkContext Context;
    const AgentAdaptor Agents;
    SdkCache Cache;
    const PandrelSdkHttpClient Client;

private:
    template <typename Exception>
    static Failure<ServiceErrorKind> FailureBy(ServiceErrorKind kind, const Exception& cause) {
        return {.Error = kind, .Exception = std::make_exception_ptr(cause)};
    }

    const AnnouncementClient _announcement{"", Http()};
    const ConfiguratorClient _configurator{"", Http()};
    const GiftCode::V1::GiftCodeClient _giftCode{"", Http()};
    const QuestionnaireClient _questionnaire{"", Http()};
    const TimeClient _time{"", Http()};
    const ServiceClient _distro{"", Http(), CallPolicy()};
};

template <typename T>
Task<FetchConfigurationsResult<T>> PandrelServiceCore::FetchServerDynamicConfig() const {
    const ApiResult<ConfigurationInfo> reply = co_await _configurator.ConfigurationsAsync();
    if (!reply.IsOk()) co_return FailureBy(ServiceErrorKind::UnknownError, reply.Error());
    try {
        if (auto config = ReadMessage<T>(reply.Data().Configurations, PlainJson)) co_return std::move(*config);
        co_return FailureBy(ServiceErrorKind::UnknownError, JsonError("the server has sent no configuration"));
    } catch (const JsonError& error) {
        co_return FailureBy(ServiceErrorKind::JsonSerializationError, error);
    }
}
