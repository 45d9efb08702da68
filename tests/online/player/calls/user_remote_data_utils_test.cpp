#include "online/player/calls/user_remote_data_utils.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "online/backend/error_kind.h"
#include "online/backend/user_custom_data_client.h"
#include "online/online_app.h"
#include "online/scripted_peer.h"
#include "support/expected_log.h"

namespace user_remote_data_utils_test {

using Key = UserRemoteDataUtils::Key;
using testing::ElementsAre;

struct UserRemoteDataUtilsTest : testing::Test {
    UserRemoteDataUtilsTest() {
        peer.On("", PeerAnswer::Ok("0"));
        BackendHas("", "");
        app.Make<UserCustomDataClient>(http);
    }

    void BackendHas(const std::string& ints, const std::string& texts) {
        peer.On("/UserCustomData/FetchUserData",
                PeerAnswer::Ok(fmt::format(R"({{"PlayerId":1,"IntData":"{}","StrData":"{}"}})", ints, texts)));
    }

    UserRemoteDataUtils& SignIn(const UserCustomData& fetched) {
        account.reset();
        return account.emplace(&app).Make<UserRemoteDataUtils>(*account, fetched);
    }

    void RunUntilSent(size_t count) {
        app.PlayUntil([&] { return Sent().size() >= count; }, 0.1);
    }

    // Returns the values that the backend has received, such as "Int KEY|VALUE".
    std::vector<std::string> Sent() const {
        std::vector<std::string> texts;
        for (const PeerRequest& request : peer.Requests()) {
            if (!request.target.starts_with("/UserCustomData/SetUser")) continue;
            std::string text = request.target.substr(std::string_view("/UserCustomData/SetUser").size());
            text.replace(text.find("Data?userData="), std::string_view("Data?userData=").size(), " ");
            for (const auto& [sign, code] : {std::pair("|", "%7C"), std::pair(";", "%3B")}) {
                for (size_t at; (at = text.find(code)) != text.npos;) text.replace(at, 3, sign);
            }
            texts.push_back(text);
        }
        return texts;
    }

    ScriptedPeer peer;
    OnlineApp app;
    HttpClient http{app.Get<HttpStack>(), app.device, peer.Url()};
    std::optional<Scope> account;
};

TEST_F(UserRemoteDataUtilsTest, ReadsAndWritesTheBackendsTexts) {
    const std::string ints = "13|2|x|5|28|many|28|5|32", texts = "21|1;1;4;0;9|24|3;7|99|of a later game";
    BackendHas(ints, texts);
    auto& values = SignIn({1, ints, texts});
    EXPECT_EQ(values.GetInt(Key::CURRENT_GUIDE_LEVEL), 2);
    EXPECT_EQ(values.GetInt(Key::GAME_WIN_COUNT), 5);
    EXPECT_EQ(values.GetInt(Key::GAME_COUNT, -1), -1);
    EXPECT_EQ(values.GetDicInt(Key::MENU_GUIDE_DIC, 4, 9), 0);
    EXPECT_EQ(values.GetDicInt(Key::MENU_GUIDE_DIC, 7, 9), 9);

    values.SetInt(Key::GAME_WIN_COUNT, 5);  // The value does not change.
    app.time.Advance(10);
    values.SetInt(Key::GAME_COUNT, 0);
    values.SetDicInt(Key::MENU_GUIDE_DIC, 7, 1);
    values.SetDicInt(Key::FUNCTION_UNLOCK, 2, 1);
    EXPECT_EQ(values.GetString(Key::FUNCTION_UNLOCK), "2;1");
    EXPECT_THROW(values.SetString(Key::FUNCTION_UNLOCK, "2|1"), std::invalid_argument);
    RunUntilSent(2);
    EXPECT_THAT(Sent(),
                ElementsAre("Int 13|2|28|5|32|0", "String 21|1;1;4;0;7;1|24|3;7|99|of%20a%20later%20game|38|2;1"));
}

TEST_F(UserRemoteDataUtilsTest, SendsUntilTheBackendHasTheNewest) {
    const ExpectedLog log("The account's values wait");
    peer.On("", PeerAnswer::Status(500));
    auto& values = SignIn({1, "", ""});
    values.SetInt(Key::GAME_COUNT, 1);
    RunUntilSent(2);
    values.SetInt(Key::GAME_COUNT, 2);
    peer.On("", PeerAnswer::Ok("0"));
    BackendHas("", "");
    app.PlayUntil(
        [&] { return Sent().back() == "Int 32|2" && !app.Need<Preferences>().HasKey("REMOTE_VALUE_BACKUP_INT"); }, 0.1);
}

TEST_F(UserRemoteDataUtilsTest, WhatWasNotSentCountsAtTheNextSignIn) {
    SignIn({1, "32|5", ""}).SetInt(Key::GAME_COUNT, 6);
    EXPECT_EQ(SignIn({1, "32|5", ""}).GetInt(Key::GAME_COUNT), 6);
    RunUntilSent(1);
    EXPECT_THAT(Sent(), ElementsAre("Int 32|6"));
}

TEST_F(UserRemoteDataUtilsTest, KeepsWhatAnotherDeviceHasChangedMeanwhile) {
    auto& values = SignIn({1, "13|2|28|5", "21|1;1|24|3;7"});
    values.SetInt(Key::GAME_COUNT, 6);
    values.SetDicInt(Key::MENU_GUIDE_DIC, 4, 1);
    const UserCustomData later = {1, "13|3|28|9", "21|1;1;2;1|24|3;7|38|1;1"};
    BackendHas(later.IntData, later.StrData);
    RunUntilSent(2);
    EXPECT_THAT(Sent(), ElementsAre("Int 13|3|28|9|32|6", "String 21|1;1;4;1;2;1|24|3;7|38|1;1"));
    EXPECT_EQ(values.GetInt(Key::GAME_WIN_COUNT), 9);

    values.SetInt(Key::GAME_COUNT, 7);  // The game ends before this is sent.
    EXPECT_EQ(SignIn(later).GetInt(Key::GAME_WIN_COUNT), 9);
}

// The game continues from old values, although the player has got further on another device.
TEST_F(UserRemoteDataUtilsTest, TakesBackNothingThatAnotherDeviceHasReached) {
    auto& values = SignIn({1, "13|1|25|0|28|5", ""});
    BackendHas("13|-1|25|2|28|9", "");
    values.SetInt(Key::CURRENT_GUIDE_LEVEL, 2);
    values.SetInt(Key::LAST_SELECT_HERO_ID, 1);
    values.SetInt(Key::GAME_WIN_COUNT, 6);
    RunUntilSent(1);
    EXPECT_THAT(Sent(), ElementsAre("Int 13|-1|25|1|28|9"));
}

TEST_F(UserRemoteDataUtilsTest, SendsTheFirstValuesOfANewPlayer) {
    peer.On("/UserCustomData/FetchUserData",
            PeerAnswer::Status(400, fmt::format(R"({{"error":{}}})", int(ErrorKind::NO_USER_RECORDS))));
    SignIn({}).SetDicInt(Key::MENU_GUIDE_DIC, 4, 1);
    RunUntilSent(1);
    EXPECT_THAT(Sent(), ElementsAre("String 21|4;1"));
}

}  // namespace user_remote_data_utils_test
