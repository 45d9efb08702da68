#pragma once

#include <gmock/gmock.h>

#include <optional>
#include <string>

#include "engine/job/job_workers.h"
#include "online/accounts/account_app.h"
#include "online/loading/loading_manager.h"
#include "online/lossy_road.h"
#include "online/player/calls/account_calls.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "server/backend/player_state.h"
#include "server/store/stored_json.h"
#include "server/test_server.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/data_center.h"
#include "support/expected_log.h"

// A player of the real backend. His game can be started repeatedly.
class PlayerFixture : public testing::Test {
protected:
    // Starts the game, signs in, and fetches the account.
    Scope& Start() {
        SignIn();
        auto& player = Account().Get<PlayerAccount>();
        if (app->Await(player.Fetch()) == ErrorKind::NO_USER_RECORDS)
            app->Await(Account().Need<PlayerProfile>().AddUserInfo("Ann"));
        EXPECT_EQ(app->Await(player.Fetch()), ErrorKind::SUCCESS);
        app->Await(player.Refresh());
        return Account();
    }

    void SignIn() {
        app.reset();
        app.emplace(machine / device, settings.value_or(ServiceSettings::ForEmbeddedServer(road.Url())), "guest",
                    AccountApp::Adjust(), [](Scope& newApp) { newApp.Make<Configurator>(tables); });
        app->Make<JobWorkers>(1);
        app->Get<Localization>();
        app->Make<DataCenter>(machine / device / "Save", app->Need<Workers>());
        app->Get<EventBus>();
        app->Make<LoadingManager>(*app);
        EXPECT_EQ(app->Outcome(app->Sdk().Login()), LoginErrorCode::Ok);
    }

    Scope& Account() { return app->Manager().AccountScope(); }

    PlayerState State() const { return FromStoredJson<PlayerState>(server.Sql("SELECT state FROM players")); }
    void SetState(const PlayerState& state) const {
        std::string json = WriteJson(state);
        for (size_t quote = 0; (quote = json.find('\'', quote)) != json.npos; quote += 2) json.insert(quote, 1, '\'');
        server.Sql("UPDATE players SET state = '" + json + "'");
    }

    // Makes the game fetch the player's data again.
    void FetchAll() {
        Account().Need<AccountCalls>().Doubt();
        app->Await(Account().Need<AccountCalls>().Settled());
    }

    static Configurator LoadTables() {
        Configurator tables;
        tables.Load(PackedDataFolder() / "Common.json");
        return tables;
    }
    static inline const Configurator tables = LoadTables();

    TestServer server;
    LossyRoad road{server.Port()};
    std::optional<ServiceSettings> settings;  // If empty, the player signs in at `server`.
    TemporaryFolder machine;
    std::string device = "player";  // The folder of the device on which he plays.
    std::optional<AccountApp> app;
};
