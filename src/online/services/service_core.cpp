#include "online/services/service_core.h"

#include <chrono>
#include <cstdint>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/cipher/hashes.h"
#include "engine/text/numbers.h"
#include "online/platform/kit/common_agent.h"
#include "online/services/service_call.h"  // Also needed to compile the calls of the small clients.
#include "online/services/service_settings.h"

namespace {

std::string GameVersionOf(Scope& app, const GameConfig& config) {
    return config.Version.empty() ? app.Get<CommonAgent>().currentBundleVersion().version : config.Version;
}

CertificateValidationPolicy CertificatePolicyOf(const GameConfig& config) {
    const std::string named = config.Distro.BuildConfig.appParams.GetValueOrDefault("CAPolicy");
    for (const auto& [name, value] : DeclarationOf(CertificateValidationPolicy()).Members()) {
        if (name != named) continue;
        LogInfo("caPolicy:{}", name);
        return CertificateValidationPolicy(value);
    }
    return CertificateValidationPolicy::ValidatePandrelHosts;
}

ServiceErrorKind ServiceErrorKindOf(const Errors::ApiException& error) {
    return error.Result.Error == CommonErrorCodes::NETWORK_TIMEOUT ? ServiceErrorKind::UnknownError
                                                                   : ServiceErrorKind::InternalError;
}

ExchangeGiftCodeError GiftCodeErrorOf(const Errors::ApiException& error) {
    if (error.FailedBy(HttpFailure::Kind::Untrusted)) return {"Certificate AuthenticationException", 510};
    const bool answered = error.StatusCode > 0;
    return {answered ? error.Result.Msg : "Unknown Error", error.Result.Error};
}

GetUtcDateTimeResult ServerTimeOf(const ApiResult<UtcNowResponse>& reply) {
    using TimeFailure = Failure<GetUtcDateTimeErrorKind>;
    constexpr int64_t EndOfYear9999 = 253'402'300'799'999;
    if (!reply.IsOk()) {
        return TimeFailure{.Error = ServiceErrorKindOf(reply.Error()),
                           .Exception = std::make_exception_ptr(reply.Error())};
    }
    int64_t milliseconds = 0;
    if (TypeParse::TryParse(reply.Data().Time, milliseconds) && milliseconds <= EndOfYear9999 &&
        milliseconds >= DateTimeOffset().UnixMilliseconds()) {
        return DateTimeOffset::FromUnixMilliseconds(milliseconds);
    }
    const std::runtime_error noTime("the server has sent no time");
    return TimeFailure{.Error = ServiceErrorKind::UnknownError, .Exception = std::make_exception_ptr(noTime)};
}

std::chrono::local_days MondayBefore(DateTime time) {
    const auto day = std::chrono::floor<std::chrono::days>(time);
    return day - (std::chrono::weekday(day) - std::chrono::Monday);
}

}  // namespace

PandrelServiceCore::PandrelServiceCore(Scope& app, std::string language, GameConfig& config)
    : Config(config),
      Context(SdkContext::From(app, config.Distro.Id, std::move(language), GameVersionOf(app, config), config.Id)),
      Agents(app),
      Cache(app, config.Id,
            app.Need<ServiceSettings>().ServerFolder(app.Need<Folders>()) / ServiceSettings::SessionFile),
      Client(app, app.Need<ServiceSettings>().endpoint, config.Distro.BuildConfig.usePDns,
             CertificatePolicyOf(config)) {}

Task<> PandrelServiceCore::EnsureInitialized() {
    co_await Agents.EnsureInitialized();
    DistroInfo& distro = Config.Distro;
    if (!distro.IsBlendDistro()) co_return;
    if (const SubDistroInfo* own = distro.SubDistroInfos.Find(Agents.AgentHub.callGetChannelId())) {
        distro.Id = own->Id;
        Context.SetDistroId(own->Id);
    }
}

Task<FetchAnnouncementsResult> PandrelServiceCore::FetchAnnouncements(DateTimeOffset serverTime) const {
    auto reply = co_await _announcement.AnnouncementsAsync();
    if (!reply.IsOk()) co_return FailureBy(ServiceErrorKindOf(reply.Error()), reply.Error());
    std::erase_if(reply.Data(), [&](const AnnouncementOpenAPIModel& one) { return !one.IsLiveAt(serverTime); });
    co_return std::move(reply.Data());
}

Task<ExchangeGiftCodeResult> PandrelServiceCore::ExchangeAsync(std::string giftCode) const {
    const ExchangeRequest request{std::move(giftCode)};
    const ApiResult<ExchangeReply> reply = co_await _giftCode.ExchangeAsync(request);
    if (!reply.IsOk()) co_return GiftCodeErrorOf(reply.Error());
    if (reply.Data().Content.empty()) co_return ExchangeGiftCodeError{"Unknown Error", 300};
    co_return GiftInfo{reply.Data().Id, reply.Data().Content};
}

Task<ApiResult<QuestionnaireInfo>> PandrelServiceCore::GetQuestionnaireAsync(std::string url) const {
    return _questionnaire.GetByUrlAsync({std::move(url)});
}

Task<ApiResult<std::string>> PandrelServiceCore::GetQuestionnaire(std::string url) const {
    const ApiResult<QuestionnaireInfo> reply = co_await GetQuestionnaireAsync(std::move(url));
    co_return reply.Map([](const QuestionnaireInfo& info) { return info.Url.value_or(""); });
}

Task<bool> PandrelServiceCore::IsAnswered(std::string url) {
    if (url.empty()) co_return false;
    const std::string cacheKey = "questionnaire_" + url + "_" + GetHashFromString(HashKind::MD5, Context.Token());
    if (!Cache.GetString(cacheKey).empty()) co_return true;

    const QuestionnaireRequest request{std::move(url)};
    const ApiResult<AnswerStatusReply> reply = co_await _questionnaire.AnswerStatusAsync(request);
    if (!reply.IsOk()) LogError("{}", reply.Error().what());
    const bool answered = reply.IsOk() && reply.Data().Answered;
    if (answered) Cache.SetString(cacheKey, "1");
    co_return answered;
}

Task<DistroSetting> PandrelServiceCore::SyncDistroSetting() const {
    const ApiResult<DistroSetting> reply = co_await _distro.Call(DistroApi::Setting);
    if (reply.IsOk()) {
        LogInfo("SyncDistroSetting completed: {}", HttpStatusName(200));
    } else if (const int status = reply.Error().StatusCode; status > 0 && status != 200) {
        LogWarning("SyncDistroSetting failed: {}", HttpStatusName(status));
    } else {
        LogWarning("{}", reply.Error().ToString());
    }
    co_return reply.UnwrapOr({});
}

Task<GetUtcDateTimeResult> PandrelServiceCore::GetUtcDateTimeFromRemoteServerV2() const {
    co_return ServerTimeOf(co_await _time.UtcNowAsync());
}

Task<DateTimeOffset> PandrelServiceCore::GetUtcDateTimeFromRemoteServer() const {
    const GetUtcDateTimeResult time = ServerTimeOf(co_await _time.UtcNowAsync());
    if (!time.IsOk()) std::rethrow_exception(time.Error().Exception);
    co_return time.Data();
}

bool PandrelServiceCore::HasPassedOneDay(DateTime t1, DateTime t2) { return t2 - t1 >= std::chrono::days(1); }

bool PandrelServiceCore::IsAfterAndSameDay(DateTime t1, DateTime t2) {
    return t1 > t2 && std::chrono::floor<std::chrono::days>(t1) == std::chrono::floor<std::chrono::days>(t2);
}

bool PandrelServiceCore::IsInSameWeek(DateTime t1, DateTime t2) { return MondayBefore(t1) == MondayBefore(t2); }
