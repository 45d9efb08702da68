#include "online/player/player_fixture.h"
#include "online/player/player_sign_in.h"
#include "online/player/progress/achievement_manager.h"

namespace newcomer_test {

struct Newcomer : PlayerFixture {};

// After a lost answer the player asks for another name, but already has the first one.
TEST_F(Newcomer, IsNamedOnceThoughTheAnswerIsLost) {
    road.Lose(UserInfoApi::AddUserInfo, LossyRoad::Loses::Replies);
    auto& profile = Start().Need<PlayerProfile>();
    EXPECT_EQ(profile.User()->Name, "Ann");
    road.Lose(UserInfoApi::AddUserInfo, LossyRoad::Loses::Nothing);
    EXPECT_EQ(app->Await(profile.AddUserInfo("Eve")), ErrorKind::SUCCESS);
    EXPECT_EQ(profile.User()->Name, "Ann");
    EXPECT_EQ(server.Sql("SELECT name FROM players"), "Ann\n");
}

TEST_F(Newcomer, IsNamedThoughTheFirstRequestIsLost) {
    road.Lose(UserInfoApi::AddUserInfo, LossyRoad::Loses::Requests);
    SignIn();
    const Task<> fetching = FetchAccount(Account());
    app->RunUntil([this] { return road.CountRequests(UserInfoApi::AddUserInfo) > 0; });
    road.Lose(UserInfoApi::AddUserInfo, LossyRoad::Loses::Nothing);
    app->PlayUntil([&] { return fetching.Done(); }, 0.1);
    EXPECT_TRUE(Account().Need<PlayerProfile>().User());
}

// Fetching the assets fails, because the player's remote values are still missing. His achievements still arrive.
TEST_F(Newcomer, GetsTheRestOfTheAccountWhenAPartOfItFails) {
    SignIn();
    auto& account = Account().Get<PlayerAccount>();
    app->Await(account.Fetch());
    app->Await(Account().Need<PlayerProfile>().AddUserInfo("Ann"));
    app->Await(account.Fetch(AccountStep::INIT_GAME_PAYMENT));
    PlayerState state = State();
    state.assets.DifficultyLevels = state.assets.DifficultyStars = {0, 0};
    state.achievements = {{.PlayerId = 1, .Target = "forest", .Progress = 1}};
    SetState(state);
    const ExpectedLog failure("A part of the account is not fetched anew");
    app->Await(account.Refresh());
    EXPECT_EQ(Account().Need<AchievementManager>().GetCanReceiveRewardCount(), 1);
}

}  // namespace newcomer_test
