#include "server/accounts/passwords.h"

#include <gtest/gtest.h>
#include <sodium.h>

#include <thread>
#include <vector>

#include "engine/files/temporary_folder.h"
#include "server/calls/refusal.h"
#include "server/store/database.h"
#include "server/store/schema.h"
#include "support/source_folder.h"

namespace passwords_test {

struct ServerPasswords : testing::Test {
    ServerPasswords() {
        EXPECT_GE(sodium_init(), 0);
        const IncomingRequest request;
        ServerCall call(site, request);
        hash = HashNewPassword(call, Password);
    }

    bool IsRight(const std::string& caller) const {
        const IncomingRequest request{.callersNetwork = caller};
        ServerCall call(site, request);
        return MatchesHash(call, Password, hash, {});
    }

    static inline const std::string Password = "correct4horse", Crowded = "192.0.2.1", Other = "192.0.2.2";
    const TemporaryFolder folder;
    Database database{folder / "a.db", ServerSchema()};
    const ManualWallClock clock;
    const ServerContent content{SourceFolder() / "content/server"};
    const ServerSite site{.database = database, .clock = clock, .content = content, .cheapPasswords = true};
    std::string hash;
};

TEST_F(ServerPasswords, ACallerWithTooManyWaitingCallsIsRefused) {
    while (site.quotas.hashes.Take(Crowded) == 0) {
    }
    for (int i = 0; i < 20; ++i) EXPECT_THROW(IsRight(Crowded), Refusal);
    EXPECT_TRUE(IsRight(Other));
    site.quotas.hashes.GiveBack(Crowded);
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(IsRight(Crowded)) << "a refused try is none";
}

// The server waits for all calls before it ends.
TEST_F(ServerPasswords, CallsThatWaitToHashEndWithTheServer) {
    site.hashing.Begin(Other);
    std::vector<std::jthread> waiting;
    for (int i = 0; i < 20; ++i) waiting.emplace_back([&] { EXPECT_THROW(IsRight(Crowded), Refusal); });
    site.isEnding = true;
    site.hashing.End();
    waiting.clear();
    site.isEnding = false;
    EXPECT_TRUE(IsRight(Crowded));
}

}  // namespace passwords_test
