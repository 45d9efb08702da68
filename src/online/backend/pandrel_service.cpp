#include "online/backend/pandrel_service.h"

#include <chrono>
#include <stdexcept>
#include <utility>

#include "engine/random/guid.h"
#include "online/backend/achievement_client.h"
#include "online/backend/client_version_client.h"
#include "online/backend/device_collection_client.h"
#include "online/backend/division_client.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/gift_code_client.h"
#include "online/backend/mail_box_client.h"
#include "online/backend/match_rules.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/task_client.h"
#include "online/backend/user_attendance_client.h"
#include "online/backend/user_battle_pass_client.h"
#include "online/backend/user_card_client.h"
#include "online/backend/user_custom_data_client.h"
#include "online/backend/user_info_client.h"
#include "online/backend/user_level_client.h"
#include "online/backend/user_payment_client.h"
#include "online/payments/payment.h"
#include "online/platform/bridge/notification_helper.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/log/analytics.h"
#include "online/services/config_manager.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "sim/match/match_version.h"

namespace {

template <typename... Clients>
void MakeClients(Scope& app, HttpClient& http) {
    (app.Make<Clients>(http), ...);
}

bool HasFailed(const Task<>& task) {
    try {
        if (task.Done()) task.Answer();
        return false;
    } catch (const std::exception&) {
        return true;
    }
}

}  // namespace

Task<PandrelService*> PandrelService::Bootstrap(Scope& app, std::string language) {
    PandrelService* sdk = app.Find<PandrelService>();
    if (!sdk) sdk = &app.Make<PandrelService>(app, app.Get<SdkConfigManager>().gameConfig(), std::move(language));
    co_await sdk->EnsureInitialized();
    co_return sdk;
}

Task<PandrelService*> PandrelService::Bootstrap(Scope& app, std::string src, std::string language) {
    if (!app.Find<PandrelService>()) {
        std::optional<GameConfig> config = ConfigManager::From(app, src);
        if (!config) throw std::runtime_error("no distribution in " + src);
        app.Get<SdkConfigManager>().SetGameConfig(std::move(*config));
    }
    co_return co_await Bootstrap(app, std::move(language));
}

PandrelService& PandrelService::GetSdk(Scope& scope) {
    if (PandrelService* running = scope.Find<PandrelService>()) return *running;
    LogError("先调用初始化");
    throw std::logic_error("先调用初始化");
}

PandrelService::PandrelService(Scope& app, GameConfig& config, std::string language)
    : Config(config), Core(app.Make<PandrelServiceCore>(app, std::move(language), config)), _app(app) {
    HttpClient& http = Core.Context.PrepareHttpClient(Core.Http());
    http.Timeout = std::chrono::seconds(10);
    // Tells running games with the same device id apart.
    http.DefaultRequestHeaders().Set("x-run-id", Guid::NewGuid().ToString());
    if (const auto* tables = app.Find<Configurator>())
        http.DefaultRequestHeaders().Set(MatchRulesHeader, MatchRules(*tables));
    RPCClient::InstallGlobalStrictPandrelCertificateValidation(app);
}

PandrelService& PandrelService::AddAccountsIntegration(const AccountSdkConfigBuilder::Action& buildOptions) {
    if (buildOptions) AccountSdkConfigBuilder::Build(Config, buildOptions);
    Accounts = &AccountSdk::Bootstrap(_app, {Core, Config});
    return *this;
}

PandrelService& PandrelService::AddArdentideIntegration() {
    if (_app.Find<ServerTimeManager>()) return *this;
    MakeClients<UserInfoClient, DivisionClient, UserPaymentClient, UserLevelClient, GameClient, UserCardClient,
                ClientVersionClient, DeviceCollectionClient, UserCustomDataClient, GameMatchClient,
                UserAttendanceClient, UserBattlePassClient, AchievementClient, TaskClient, MailBoxClient,
                GiftCodeClient>(_app, Core.Http());
    _app.Get<ServerTimeManager>();
    _app.Get<Analytics>();
    _app.Get<NotificationHelper>();
    return *this;
}

PandrelService& PandrelService::AddAgreementIntegration() {
    Agreement.emplace(_app, "", Core.Http());
    _app.Get<PrivacyViewManager>();
    return *this;
}

PandrelService& PandrelService::AddArdentideMatchIntegration() {
    Arena.emplace(Core.Http());
    return *this;
}

PandrelService& PandrelService::AddMailIntegration() {
    Mail.emplace(Core.Http());
    return *this;
}

PandrelService& PandrelService::AddPaymentIntegration(bool disableLoadingScreen) {
    if (!Payment) Payment = &_app.Make<PaymentService::Payment>(_app, disableLoadingScreen);
    return *this;
}

PandrelService& PandrelService::SwitchCoreLanguage(std::string language) {
    Core.Context.SetGameLang(std::move(language));
    return *this;
}

void PandrelService::AddContext(std::string_view key, std::string value) {
    Core.Http().DefaultRequestHeaders().Set(key, std::move(value));
}

// All callers wait for the same initialization. After a failure, the next caller starts it again.
Task<> PandrelService::EnsureInitialized() {
    if (!_initialization || HasFailed(*_initialization)) _initialization = Core.EnsureInitialized();
    return *_initialization;
}

void PandrelService::InitDynamicConfig(const OrderedMap<std::string, RawJson>& serverInfo) {
    DynamicConfig = ReadMessage<ServerDynamicConfig>(serverInfo.At("Dynamic").json, PlainJson).value();
}
