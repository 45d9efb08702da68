#include "meta/start/account_tasks.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/screen/renderer.h"
#include "meta/restarted_game.h"
#include "online/backend/division_messages.h"
#include "online/backend/game_messages.h"
#include "online/backend/progress_messages.h"
#include "online/backend/store_messages.h"
#include "online/platform/kit/log/analytics.h"
#include "view/settings/settings_util.h"

namespace account_tasks_test {

using testing::HasSubstr;

struct StartOfAnAccount : RestartedGame<> {
    GameStartTasks NewStart() {
        if (game) Kill();
        game.emplace(disk.Path());
        game->LogIn(road.Url());
        return AccountTasks(game->app);
    }
    // Runs a step of the start. If the step asks for the player's name, accepts the proposed one.
    RequestResult Run(const GameStartTask& task) {
        const RequestResult result = game->Await(task.request()).result;
        if (result != RequestResult::Succeed || !task.isFinished || task.isFinished()) return result;
        game->Wait(0.5);
        game->Tap("naming_view/window/confirm");
        EXPECT_TRUE(game->WaitFor(task.isFinished));
        return result;
    }
};

TEST_F(StartOfAnAccount, KilledOnItsWayHasOneAccountWithOneName) {
    const GameStartTasks unnamed = NewStart();
    game->Await(unnamed[2].request());
    EXPECT_TRUE(game->IsThere("naming_view")) << "and the next start asks again";
    std::string name;
    for (const size_t killedAfter : {size_t(3), size_t(7), unnamed.size() - 1}) {
        const GameStartTasks tasks = NewStart();
        for (size_t i = 0; i < killedAfter; ++i) EXPECT_EQ(Run(tasks[i]), RequestResult::Succeed) << tasks[i].key;
        if (name.empty()) name = server.Sql("SELECT name FROM players");
        EXPECT_EQ(server.Sql("SELECT name FROM players"), name);
    }
    EXPECT_THAT(name, HasSubstr("Founder"));
    EXPECT_EQ(&PlayerScope(game->app), &game->Account()) << "it is fetched with the last but one";
}

TEST_F(StartOfAnAccount, GoesOnAfterEachLostCall) {
    const std::pair<OperationInfo, std::string_view> calls[] = {
        {DeviceCollectionApi::GetDeviceScore, "CHECK_DEVICE_PERFORMANCE"},
        {UserInfoApi::FetchUserInfo, "CHECK_USER_INFO"},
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

TEST_F(StartOfAnAccount, BringsThePresetOfTheDevicesScoreIntoEffect) {
    const GameStartTasks tasks = NewStart();
    const auto& settings = game->app.Need<SettingsUtil>();
    EXPECT_TRUE(settings.GetUserSettings().ShadowOn);
    // A device with a low score gets this preset.
    game->app.Need<Preferences>().SetString(SettingKeys::Quality, "l");
    EXPECT_EQ(Run(tasks[1]), RequestResult::Succeed);
    EXPECT_FALSE(settings.GetUserSettings().ShadowOn);
    EXPECT_EQ(game->app.Need<Renderer>().shadowDistance, 0);
}

TEST_F(StartOfAnAccount, TellsTheAnalyticsWhoPlaysAndOnWhat) {
    size_t told = 0;
    for (const bool isFirst : {true, false}) {
        const GameStartTasks tasks = NewStart();
        Run(AnalyticsTask(game->app));
        for (const GameStartTask& task : tasks) Run(task);
        game->app.Need<Analytics>().Track("last");
        std::string lines;
        EXPECT_TRUE(game->WaitFor([&] {
            lines = ReadFile(game->kept / "Analytics/events.jsonl").value_or("").substr(told);
            return lines.find(R"("last")") != lines.npos;
        }));
        told += lines.size();
        for (const char* first : {R"("app_install")", R"("first_active":true)"})
            EXPECT_EQ(lines.find(first) != lines.npos, isFirst) << first;
        EXPECT_THAT(lines, HasSubstr(R"("event":"user_once","properties":{"channel_name":"n8_ekuy_igqdgni"})"));
        EXPECT_THAT(lines, HasSubstr(R"("channel_name":"b_test_android","user_id":)"));
    }
}

}  // namespace account_tasks_test
