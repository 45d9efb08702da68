#include "online/player/user_remote_data_utils.h"

#include <gmock/gmock.h>

#include "engine/files/temporary_folder.h"
#include "engine/task/event.h"
#include "support/expected_log.h"

namespace user_remote_data_utils_test {

using Key = UserRemoteDataUtils::Key;
using testing::ElementsAre;

// A backend that answers when the test says so.
struct FakeBackend : UserCustomDataClient {
    Task<int> SetUserIntDataAsync(std::string userData) override { return Take("int " + userData); }
    Task<int> SetUserStringDataAsync(std::string userData) override { return Take("str " + userData); }

    Task<int> Take(std::string text) {
        received.push_back(std::move(text));
        co_await answer.Next();
        if (isDown) throw std::runtime_error("no connection");
        co_return 0;
    }

    std::vector<std::string> received;
    Event<> answer;
    bool isDown = false;
};

struct UserRemoteDataUtilsTest : testing::Test {
    UserRemoteDataUtilsTest() {
        app.Lend(mainThread);
        app.Lend<UserCustomDataClient>(backend);
        app.Make<Preferences>(folder / "preferences.json", mainThread, workers);
    }
    ~UserRemoteDataUtilsTest() override { backend.answer.Raise(); }

    UserRemoteDataUtils& SignIn(const UserCustomData& fetched) {
        account.reset();
        return account.emplace(&app).Make<UserRemoteDataUtils>(*account, fetched);
    }
    std::vector<std::string> Wait(double seconds) {
        time.Advance(seconds);
        mainThread.RunQueued();
        return std::exchange(backend.received, {});
    }

    TemporaryFolder folder;
    ManualTime time;
    MainThread mainThread{time};
    Workers workers{mainThread};
    FakeBackend backend;
    Scope app;
    std::optional<Scope> account;
};

TEST_F(UserRemoteDataUtilsTest, ReadsAndWritesTheBackendsTexts) {
    auto& values = SignIn({1, "13|2|x|5|28|many|28|5|32", "21|1;1;4;0;9|24|3;7"});
    EXPECT_EQ(values.GetInt(Key::CURRENT_GUIDE_LEVEL), 2);
    EXPECT_EQ(values.GetInt(Key::GAME_WIN_COUNT), 5);
    EXPECT_EQ(values.GetInt(Key::GAME_COUNT, -1), -1);
    EXPECT_EQ(values.GetDicInt(Key::MENU_GUIDE_DIC, 4, 9), 0);
    EXPECT_EQ(values.GetDicInt(Key::MENU_GUIDE_DIC, 7, 9), 9);
    EXPECT_THAT(Wait(10), ElementsAre());

    values.SetInt(Key::GAME_WIN_COUNT, 5);
    EXPECT_THAT(Wait(10), ElementsAre());
    values.SetInt(Key::GAME_COUNT, 0);
    values.SetDicInt(Key::MENU_GUIDE_DIC, 7, 1);
    values.SetDicInt(Key::FUNCTION_UNLOCK, 2, 1);
    EXPECT_THAT(Wait(10), ElementsAre("int 13|2|28|5|32|0"));
    backend.answer.Raise();
    EXPECT_THAT(Wait(0), ElementsAre("str 21|1;1;4;0;7;1|24|3;7|38|2;1"));
}

TEST_F(UserRemoteDataUtilsTest, SendsUntilTheBackendHasTheNewest) {
    auto& values = SignIn({1, "", ""});
    values.SetInt(Key::GAME_COUNT, 1);
    EXPECT_THAT(Wait(2), ElementsAre("int 32|1"));
    values.SetInt(Key::GAME_COUNT, 2);
    EXPECT_THAT(Wait(100), ElementsAre());  // One at a time.
    backend.answer.Raise();                 // The old value has arrived, not the new one.
    EXPECT_THAT(Wait(2), ElementsAre("int 32|2"));

    const ExpectedLog log("The account's values wait");
    backend.isDown = true;
    backend.answer.Raise();
    EXPECT_THAT(Wait(2), ElementsAre());  // Each pause is longer.
    EXPECT_THAT(Wait(2), ElementsAre("int 32|2"));
    backend.isDown = false;
    backend.answer.Raise();
    EXPECT_THAT(Wait(1000), ElementsAre());
}

TEST_F(UserRemoteDataUtilsTest, WhatWasNotSentCountsAtTheNextSignIn) {
    SignIn({1, "32|5", ""}).SetInt(Key::GAME_COUNT, 6);
    EXPECT_EQ(SignIn({2, "", ""}).GetInt(Key::GAME_COUNT), 0);
    EXPECT_THAT(Wait(10), ElementsAre());
    EXPECT_EQ(SignIn({1, "32|5", ""}).GetInt(Key::GAME_COUNT), 6);
    EXPECT_THAT(Wait(10), ElementsAre("int 32|6"));
}

}  // namespace user_remote_data_utils_test
