#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "online/accounts/account_sdk.h"
#include "online/accounts/clients/mail.h"
#include "online/accounts/session/account_sdk_config.h"
#include "online/backend/arena_client.h"
#include "online/services/agreement_client.h"
#include "sim/data/server_dynamic_config.h"

namespace PaymentService {
class Payment;
}

class PandrelService : public Owner {
public:
    // Waits up to 15 seconds for the platform's agents. Returns an existing PandrelService unchanged.
    // `language` is a name such as "Chinese".
    static Task<PandrelService*> Bootstrap(Scope& app, std::string language);
    // Reads the distribution's configuration from the file `src`.
    static Task<PandrelService*> Bootstrap(Scope& app, std::string src, std::string language);

    // Logs an error and throws std::logic_error before the first Bootstrap.
    static PandrelService& GetSdk(Scope& scope);

    PandrelService(Scope& app, GameConfig& config, std::string language);  // Called by Bootstrap.

    PandrelService& AddAccountsIntegration(const AccountSdkConfigBuilder::Action& buildOptions = {});
    PandrelService& AddArdentideIntegration();  // Adds the clients that call the game's backend.
    PandrelService& AddAgreementIntegration();
    PandrelService& AddArdentideMatchIntegration();  // The client for arenas.
    PandrelService& AddMailIntegration();

    // Call it after AddAccountsIntegration. The game itself does not use it.
    PandrelService& AddPaymentIntegration(bool disableLoadingScreen = false);

    PandrelService& SwitchCoreLanguage(std::string language);
    void AddContext(std::string_view key, std::string value);  // Adds a header to every request to the server.

    // Takes the reply of FetchServerDynamicConfig. Throws if it has no valid field "Dynamic".
    void InitDynamicConfig(const OrderedMap<std::string, RawJson>& serverInfo);

    GameConfig& Config;
    PandrelServiceCore& Core;

    // Each is empty until its integration is added.
    AccountSdk* Accounts = nullptr;
    std::optional<AgreementClient> Agreement;
    std::optional<ArdentideMatch::ArenaClient> Arena;
    std::optional<MailService::Mail> Mail;
    PaymentService::Payment* Payment = nullptr;
    std::optional<ServerDynamicConfig> DynamicConfig;  // Set by InitDynamicConfig.

private:
    Task<> EnsureInitialized();

    Scope& _app;
    std::optional<Task<>> _initialization;
};
