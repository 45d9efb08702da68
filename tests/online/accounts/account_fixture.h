#pragma once

#include <gmock/gmock.h>

#include <optional>
#include <string>

#include "online/accounts/account_app.h"
#include "server/test_server.h"
#include "support/expected_log.h"

// The real server, and a game that can be started repeatedly on one machine.
class AccountFixture : public testing::Test, public Owner {
protected:
    static inline const std::string PhoneNumber = "13800000000", Password = "correct4horse";

    AccountApp& Start(const std::string& distribution = "guest", const AccountApp::Adjust& adjust = {}) {
        return StartAt(server.Url(), distribution, adjust);
    }

    // Starts the game as if the same server had moved to this address.
    AccountApp& StartAt(const std::string& url, const std::string& distribution = "guest",
                        const AccountApp::Adjust& adjust = {}) {
        app.reset();
        return app.emplace(machine / "player", ServiceSettings::ForEmbeddedServer(url), distribution, adjust);
    }

    AccountApp& StartSignedIn(const std::string& distribution = "guest", const AccountApp::Adjust& adjust = {}) {
        Start(distribution, adjust);
        EXPECT_EQ(app->Outcome(app->Sdk().Login()), LoginErrorCode::Ok);
        app->Seen();
        return *app;
    }

    // Creates an account with PhoneNumber and Password, but does not sign in.
    UserAuthService::LoginReply RegisterPhone() {
        const auto& client = app->Manager().Client.UserAuth;
        app->Await(client.SendVerificationCodeAsync({UserAuthService::VerificationKind::Phone, PhoneNumber})).Unwrap();
        return app->Await(client.RegisterByPhoneAsync({PhoneNumber, Password, server.CodeFor(PhoneNumber)})).Unwrap();
    }

    // Uses the scripted agent for these kinds of sign-in.
    static AccountApp::Adjust WithAgents(std::vector<UniversalSdkType> kinds) {
        return [kinds](GameConfig& config) {
            for (const UniversalSdkType kind : kinds) {
                AccountAgentConfig& agent = config.Distro.BuildConfig.accountAgentConfigs.emplace_back();
                agent.universalType = kind;
                agent.vantorAgent = VantorAccountAgent::AndroidAccountAgent;
                agent.androidAgentInfo = {AndroidAgentType::ScriptedAccount, ""};
            }
        };
    }

    TestServer server;
    TemporaryFolder machine;
    std::optional<AccountApp> app;
};
