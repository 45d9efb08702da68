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

TEST(ServerPasswords, OnlySoManyCallsWaitForAHash) {
    ASSERT_GE(sodium_init(), 0);
    const TemporaryFolder folder;
    Database database(folder / "a.db", ServerSchema());
    const ManualWallClock clock;
    const ServerContent content(SourceFolder() / "content/server");
    const ServerSite site{.database = database, .clock = clock, .content = content, .cheapPasswords = true};

    std::atomic<int> hashed = 0, refused = 0;
    const auto hash = [&] {
        const IncomingRequest request;
        ServerCall call(site, request);
        try {
            HashNewPassword(call, "correct4horse");
            ++hashed;
        } catch (const Refusal& refusal) {
            EXPECT_EQ(refusal.error, 10009);
            ++refused;
        }
    };
    for (int i = 0; i < HashingQueue::MostAtOnce; ++i) ASSERT_TRUE(site.hashing.Enter());
    constexpr int Waiting = HashingQueue::MostCalls - HashingQueue::MostAtOnce;
    std::vector<std::jthread> callers;
    for (int i = 0; i < Waiting + 3; ++i) callers.emplace_back(hash);
    while (refused < 3) std::this_thread::yield();
    EXPECT_EQ(hashed, 0);
    for (int i = 0; i < HashingQueue::MostAtOnce; ++i) site.hashing.Leave();
    callers.clear();

    hash();
    EXPECT_EQ(hashed, Waiting + 1);
    EXPECT_EQ(refused, 3);
}

}  // namespace passwords_test
