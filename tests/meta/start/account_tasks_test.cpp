#include "meta/start/account_tasks.h"

#include "engine/files/files.h"
#include "engine/screen/renderer.h"
#include "engine/screen/screen.h"
#include "online/backend/division_messages.h"
#include "online/backend/game_messages.h"
#include "online/backend/progress_messages.h"
#include "online/backend/store_messages.h"
#include "online/player/match_player.h"
#include "online/player/player_fixture.h"
#include "view/settings/settings_util.h"

namespace account_tasks_test {

using testing::HasSubstr;

struct StartOfAnAccount : PlayerFixture {
    GameStartTasks NewStart() {
        SignIn();
        app->Make<Renderer>(screen, "");
        app->Get<SettingsUtil>();
        return AccountTasks(*app);
    }
    RequestResult Run(const GameStartTask& task) { return app->Await(task.request()).result; }

    Screen screen{1, 1};
};

TEST_F(StartOfAnAccount, KilledAfterAnyStepHasOneAccountWithOneName) {
    const size_t count = NewStart().size();
    std::string names;
    for (size_t killedAfter = 1; killedAfter <= count; ++killedAfter) {
        const GameStartTasks tasks = NewStart();
        for (size_t i = 0; i < killedAfter; ++i) EXPECT_EQ(Run(tasks[i]), RequestResult::Succeed) << tasks[i].key;
        EXPECT_EQ(&PlayerScope(*app) == &Account(), killedAfter + 1 >= count) << "it is fetched with the last but one";
        const std::string name = server.Sql("SELECT name FROM players");
        EXPECT_EQ(names.empty() ? name : names, name);
        names = name;
    }
    EXPECT_THAT(names, HasSubstr("Mayor"));
}

// Whether the request is lost or its reply, the step asks again and goes on.
TEST_F(StartOfAnAccount, GoesOnAfterEachLostCall) {
    const std::pair<OperationInfo, std::string_view> calls[] = {
        {DeviceCollectionApi::GetDeviceScore, "CHECK_DEVICE_PERFORMANCE"},
        {UserInfoApi::FetchUserInfo, "CHECK_USER_INFO"},
        {UserInfoApi::AddUserInfo, "CHECK_USER_INFO"},
        {GameApi::GetSeasonNumber, "CHECK_SEASON_NO"},
        {DivisionApi::GetUserDivisionInfo, "CHECK_USER_DIVISION"},
        {UserLevelApi::GetUserLevelInfo, "CHECK_USER_LEVEL"},
        {UserPaymentApi::GetUserAssets, "INIT_GAME_PAYMENT"},
        {UserCustomDataApi::FetchUserData, "FETCH_USER_DATA"},
        {GameApi::GetUserStoryMapPlayedInfo, "FETCH_MAP_DATA"},
        {UserAttendanceApi::GetUserAttendanceRecord, "FETCH_ATTENDANCE_DATA"},
        {UserBattlePassApi::FetchBattlePassInfo, "FETCH_BATTLE_PASS_DATA"},
    };
    for (const auto lost : {LossyRoad::Loses::Requests, LossyRoad::Loses::Replies}) {
        server.Sql("DELETE FROM players");
        for (const GameStartTask& task : NewStart()) {
            for (const auto& [call, key] : calls) {
                if (task.key != key) continue;
                road.Lose(call, lost);
                EXPECT_EQ(Run(task), RequestResult::NeedRetry) << call.path;
                road.Lose(call, LossyRoad::Loses::Nothing);
            }
            EXPECT_EQ(Run(task), RequestResult::Succeed) << task.key;
        }
        EXPECT_EQ(server.Sql("SELECT count(*) FROM players"), "1\n");
    }
}

TEST_F(StartOfAnAccount, TellsTheAnalyticsWhoPlaysAndOnWhat) {
    for (int start = 0; start < 2; ++start) {
        const GameStartTasks tasks = NewStart();
        Run(AnalyticsTask(*app));
        for (const GameStartTask& task : tasks) Run(task);
    }
    app.reset();
    const std::string lines = ReadFile(machine / "player/Analytics/events.jsonl").value_or("");
    const size_t second = lines.find(R"("app_end")");
    ASSERT_NE(second, lines.npos);
    for (const char* first : {R"("app_install")", R"("first_active":true)"}) {
        EXPECT_LT(lines.find(first), second) << first;
        EXPECT_EQ(lines.find(first, second), lines.npos) << first;
    }
    EXPECT_THAT(lines, HasSubstr(R"("event":"user_once","properties":{"channel_name":"n8_ekuy_igqdgni"})"));
    EXPECT_THAT(lines, HasSubstr(R"("channel_name":"b_test_android","user_id":)"));
}

}  // namespace account_tasks_test
