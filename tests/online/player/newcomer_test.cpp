#include "online/player/player_fixture.h"
#include "online/player/player_sign_in.h"

namespace newcomer_test {

struct Newcomer : PlayerFixture {};

// After a lost answer the player may ask for another name, and then learns that he has the first.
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
    app->RunUntil([&] {
        app->time.Advance(0.1);
        return fetching.Done();
    });
    EXPECT_TRUE(Account().Need<PlayerProfile>().User());
}

}  // namespace newcomer_test
