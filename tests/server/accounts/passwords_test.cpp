#include "server/accounts/passwords.h"

#include <gtest/gtest.h>
#include <sodium.h>

#include <atomic>
#include <thread>
#include <vector>

#include "engine/files/temporary_folder.h"
#include "server/calls/refusal.h"
#include "server/store/database.h"
#include "server/store/schema.h"
#include "support/source_folder.h"

namespace passwords_test {

TEST(ServerPasswords, ACallerWithAFullQueueLeavesPlacesAndTriesToTheOthers) {
    ASSERT_GE(sodium_init(), 0);
    const TemporaryFolder folder;
    Database database(folder / "a.db", ServerSchema());
    const ManualWallClock clock;
    const ServerContent content(SourceFolder() / "content/server");
    const ServerSite site{.database = database, .clock = clock, .content = content, .cheapPasswords = true};
    const std::string password = "correct4horse", flooded = "192.0.2.1", other = "192.0.2.2";

    const auto callFrom = [&](const std::string& address, auto act) {
        const IncomingRequest request{.callersNetwork = address};
        ServerCall call(site, request);
        return act(call);
    };
    const auto makeHash = [&](ServerCall& call) { return HashNewPassword(call, password); };
    const std::string hash = callFrom(other, makeHash);
    const auto isRight = [&](ServerCall& call) { return MatchesHash(call, password, hash, {}); };

    for (int i = 0; i < HashingQueue::MostAtOnceOfACaller; ++i) ASSERT_TRUE(site.hashing.Enter(flooded));
    std::atomic<int> hashed = 0, refused = 0;
    std::vector<std::jthread> waiting;
    constexpr int Places = HashingQueue::MostCallsOfACaller - HashingQueue::MostAtOnceOfACaller, TooMany = 3;
    for (int i = 0; i < Places + TooMany; ++i) {
        waiting.emplace_back([&] {
            try {
                callFrom(flooded, makeHash);
                ++hashed;
            } catch (const Refusal& refusal) {
                refused += refusal.error == 10009;
            }
        });
    }
    while (refused < TooMany) std::this_thread::yield();
    EXPECT_TRUE(callFrom(other, isRight));
    for (int i = 0; i < 20; ++i) EXPECT_THROW(callFrom(flooded, isRight), Refusal);
    EXPECT_EQ(hashed, 0);

    for (int i = 0; i < HashingQueue::MostAtOnceOfACaller; ++i) site.hashing.Leave(flooded);
    waiting.clear();
    EXPECT_EQ(hashed, Places);
    EXPECT_TRUE(callFrom(flooded, isRight)) << "a refused try is none";
}

}  // namespace passwords_test
