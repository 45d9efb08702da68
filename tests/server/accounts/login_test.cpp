#include <future>
#include <set>

#include "online/backend/profile_messages.h"
#include "server/server_fixture.h"

namespace login_test {

using namespace UserAuthService;
using namespace std::chrono_literals;
using std::chrono::days;
using testing::HasSubstr;

using ServerLogin = ServerFixture;

TEST_F(ServerLogin, AGuestIsKnownByHisIdAlsoAfterARestart) {
    const LoginReply first = client.Keep(client.CallAsGuest("device"));
    EXPECT_TRUE(first.IsNewUser);
    EXPECT_EQ(first.NativeUser->Type, UniversalSdkType::Guest);
    EXPECT_NE(first.User->Id, first.Player->Id);

    server.Stop();
    server.Start();
    const LoginReply again = client.CallAsGuest("another device", *first.NativeUser->Id).Value();
    EXPECT_EQ(again.Player->Id, first.Player->Id);
    EXPECT_EQ(again.NativeUser->Id, first.NativeUser->Id);
    EXPECT_FALSE(again.IsNewUser);

    server.Wipe();
    EXPECT_FALSE(IsSignedIn(client));
    EXPECT_TRUE(client.CallAsGuest("device", *first.NativeUser->Id).Value().IsNewUser);
    EXPECT_NE(*client.CallAsGuest("device", "guest").Value().NativeUser->Id, "guest") << "others could guess it";
}

TEST_F(ServerLogin, AGuestWhomABackupLacksIsHimselfAgainWithTheNewerDatabase) {
    server.RestartForFriends();
    const LoginReply first = client.CallAsGuest("device").Value();
    const std::filesystem::path newer = server.Folder().native() + ".newer";
    server.Stop();
    std::filesystem::rename(server.Folder(), newer);
    server.Start();
    const LoginReply meanwhile = client.CallAsGuest("device", *first.NativeUser->Id).Value();
    EXPECT_NE(meanwhile.Player->Id, first.Player->Id);

    server.Stop();
    std::filesystem::remove_all(server.Folder());
    std::filesystem::rename(newer, server.Folder());
    server.Start();
    EXPECT_EQ(client.CallAsGuest("device", *meanwhile.NativeUser->Id).Value().Player->Id, first.Player->Id);
}

// Friends join a room by its owner's number. A stranger who could guess the numbers would take their seats.
TEST_F(ServerLogin, OnAServerForFriendsNobodyCanGuessANewPlayersNumber) {
    const LoginReply first = client.CallAsGuest("device").Value();
    server.RestartForFriends();
    EXPECT_EQ(client.CallAsGuest("device", *first.NativeUser->Id).Value().Player->Id, first.Player->Id);
    std::set<int64_t> numbers;
    for (int guest = 0; guest < 5; ++guest) numbers.insert(client.CallAsGuest("").Value().Player->Id);
    EXPECT_GE(*numbers.begin(), 10'000'000);
    EXPECT_GT(*numbers.rbegin() - *numbers.begin(), 1000);
}

// An operator may delete an account with `sqlite3`, which by default keeps the rows that refer to it.
TEST_F(ServerLogin, WhomTheOperatorHasDeletedBeginsAnew) {
    const std::string guestId = *client.Keep(client.CallAsGuest("device")).NativeUser->Id;
    EXPECT_EQ(client.Call(GooglePlay, {"a secret"}).Value().Player->Id, 2);
    server.Sql("DELETE FROM accounts");
    EXPECT_FALSE(IsSignedIn(client));
    EXPECT_EQ(client.CallAsGuest("device", guestId).Value().Player->Id, 3);
    for (int time = 0; time < 2; ++time) EXPECT_EQ(client.Call(GooglePlay, {"a secret"}).Value().Player->Id, 4);
}

TEST_F(ServerLogin, TheDevicesIdOpensAnAccountOnlyInItsFirstTenMinutes) {
    server.RestartForFriends();
    std::vector<std::future<LoginReply>> taps;
    for (int i = 0; i < 6; ++i)
        taps.push_back(std::async(std::launch::async, [&] { return client.CallAsGuest("device").Value(); }));
    std::set<std::string> guestIds;
    for (auto& tap : taps) guestIds.insert(*tap.get().NativeUser->Id);
    EXPECT_EQ(server.Sql("SELECT count(*) FROM accounts"), "1\n");

    server.clock.Advance(10min);
    std::set<int64_t> players;
    for (const std::string& id : guestIds) players.insert(client.CallAsGuest("device", id).Value().Player->Id);
    EXPECT_EQ(players.size(), 1u);
    players.insert(client.CallAsGuest("device").Value().Player->Id);
    server.clock.Advance(-1h);
    players.insert(client.CallAsGuest("device").Value().Player->Id);
    for (int guest = 0; guest < 2; ++guest) players.insert(client.CallAsGuest("").Value().Player->Id);
    EXPECT_EQ(players.size(), 5u);
}

// The game's file with the guest's id may get lost, and an old copy of the database may lack the id.
TEST_F(ServerLogin, InTheServerInsideTheGameTheDevicesIdAlwaysOpensItsAccount) {
    const int64_t player = client.CallAsGuest("device").Value().Player->Id;
    for (int loss = 0; loss < 25; ++loss) {
        server.clock.Advance(days(20));
        EXPECT_EQ(client.CallAsGuest("device").Value().Player->Id, player);
    }
    EXPECT_EQ(client.CallAsGuest("device", "unknown").Value().Player->Id, player);
    const std::string other = *client.CallAsGuest("other").Value().NativeUser->Id;
    EXPECT_NE(client.CallAsGuest("device", other).Value().Player->Id, player);
    EXPECT_NE(client.CallAsGuest("").Value().Player->Id, client.CallAsGuest("").Value().Player->Id);
}

TEST_F(ServerLogin, RepeatedLoginsLeaveOnlySoMuchBehind) {
    server.RestartForFriends();
    const RawClient first = NewGuest();
    const std::string guestId = *client.Keep(client.CallAsGuest("device")).NativeUser->Id;
    for (int i = 0; i < 25; ++i) {
        server.clock.Advance(1s);
        client.CallAsGuest("device");
    }
    for (const char* table : {"identities", "sessions"}) {
        const std::string counts = server.Sql(fmt::format("SELECT count(*) FROM {} GROUP BY player ORDER BY 1", table));
        EXPECT_EQ(counts, "1\n6\n20\n") << table;
    }

    RawClient newest = NewClient();
    newest.Keep(client.CallAsGuest("device", guestId));
    EXPECT_FALSE(IsSignedIn(client)) << "its session was the oldest";
    EXPECT_TRUE(IsSignedIn(newest) && IsSignedIn(first));
}

TEST_F(ServerLogin, ARenewalKeepsTheTokenAndExtendsItsLife) {
    client = NewGuest();
    for (int month = 0; month < 2; ++month) {
        server.clock.Advance(days(29));
        const LoginReply renewed = client.Call(GetUserProfile).Value();
        EXPECT_EQ(renewed.Session->Token, client.token);
        EXPECT_FALSE(renewed.NativeUser);
    }
    server.clock.Advance(days(30));
    const RawAnswer expired = client.Call(GetUserProfile);
    EXPECT_EQ(expired.status, 401);
    EXPECT_EQ(expired.Error(), 10001);

    client.Keep(client.CallAsGuest("with the stale token in its header"));
    EXPECT_EQ(client.Call(Logout).body, "{}");
    EXPECT_FALSE(IsSignedIn(client));
}

TEST_F(ServerLogin, WrongPasswordsSlowTheirAddressDown) {
    RegisterPhone();
    EXPECT_EQ(LogIn("13900000000", FirstPassword).Error(), 2);
    std::vector<std::future<int>> guesses;
    for (int i = 0; i < 12; ++i)
        guesses.push_back(std::async(std::launch::async, [&] { return LogIn(Phone, "wrong4horse").Error(); }));
    std::multiset<int> errors;
    for (auto& guess : guesses) errors.insert(guess.get());
    EXPECT_EQ(errors.count(10001), 10u);
    EXPECT_EQ(errors.count(10009), 2u);
    EXPECT_THAT(LogIn(Phone, FirstPassword).Refused().Errordetails.At("localizedDetail"), HasSubstr("900"));

    server.clock.Advance(15min);
    EXPECT_EQ(client.Call(Password, {LoginType::Phone, Phone, FirstPassword}).Error(), Accepted);
    EXPECT_EQ(LogIn(Phone, "wrong4horse").Error(), 10001);
    EXPECT_EQ(LogIn(Phone, FirstPassword).Error(), 10009);
}

TEST_F(ServerLogin, AnAddressMakesOnlySoManyAccounts) {
    for (int i = 0; i < 100; ++i) ASSERT_EQ(client.CallAsGuest("").status, 200) << i;
    EXPECT_EQ(client.CallAsGuest("").Error(), 10009);
    EXPECT_EQ(client.Call(GooglePlay, {"a secret"}).Error(), 10009);
    EXPECT_EQ(NewStranger().CallAsGuest("").status, 200);
    server.clock.Advance(10min);
    EXPECT_EQ(client.CallAsGuest("").status, 200);
}

TEST_F(ServerLogin, AGuestWhoNeverBeginsToPlayGoesAfterAMonth) {
    RawClient player = NewGuest(), reachable = NewGuest(), idle = NewGuest();
    EXPECT_EQ(player.Call(UserInfoApi::AddUserInfo, {.Name = "Ann"}).status, 200);
    EXPECT_EQ(reachable.Call(BindingWithAppleId, {"secret"}).status, 200);
    server.clock.Advance(days(29));
    for (const RawClient* guest : {&player, &reachable, &idle}) EXPECT_TRUE(IsSignedIn(*guest));
    server.clock.Advance(days(1));
    NewGuest();
    EXPECT_EQ(server.Sql("SELECT player FROM accounts"), "1\n2\n4\n");
    EXPECT_TRUE(IsSignedIn(player));
}

TEST_F(ServerLogin, ABanStopsLoginsAndSessionsUntilItEnds) {
    const LoginReply player = RegisterPhone();
    server.Sql(fmt::format("UPDATE accounts SET banned_until = {} + 3600, ban_reason = 'Rude.'",
                           server.clock.UtcNow().UnixSeconds()));
    for (const auto& refusal : {LogIn(Phone, FirstPassword).Refused(), client.Call(GetUserProfile).Refused()}) {
        EXPECT_EQ(refusal.Error, 10004);
        EXPECT_EQ(refusal.Errordetails.At("timeLeft"), "3600");
        EXPECT_EQ(refusal.Errordetails.At("uid"), std::to_string(player.User->Id));
        EXPECT_EQ(refusal.Errordetails.At("reason"), "Rude.");
        EXPECT_THAT(refusal.Errordetails.At("localizedDetail"), HasSubstr("1. Rude."));
    }
    server.clock.Advance(1h);
    EXPECT_TRUE(IsSignedIn(client));
}

TEST_F(ServerLogin, APlatformsUserIsWhoeverHoldsHisSecret) {
    const auto logIn = [&](UniversalSdkType kind, const std::string& credential) {
        return client.Call(Login, {.LoginType = kind, .Credential = credential});
    };
    const LoginReply ann = logIn(UniversalSdkType::Google, R"({"token":"ann's","uid":"1"})").Value();
    EXPECT_EQ(ann.User->GooglePlay->OpenId, ann.NativeUser->Id);
    EXPECT_EQ(client.Call(GooglePlay, {"ann's", "2"}).Value().Player->Id, ann.Player->Id);
    EXPECT_TRUE(client.Call(GooglePlayLogin, {"a thief's", "1"}).Value().IsNewUser);
    EXPECT_TRUE(client.Call(GooglePlayLogin, {ann.NativeUser->Id}).Value().IsNewUser);
    EXPECT_TRUE(logIn(UniversalSdkType::Apple, R"({"identityToken":"ann's"})").Value().IsNewUser);
    EXPECT_EQ(logIn(UniversalSdkType::Google, R"({"uid":"1"})").Error(), 10000);
    EXPECT_EQ(logIn(UniversalSdkType::PayerMax, R"({"token":"ann's"})").Error(), 10000);
}

TEST_F(ServerLogin, APlatformIsBoundToOneAccount) {
    const int64_t player = client.Keep(client.CallAsGuest("device")).Player->Id;
    EXPECT_FALSE(client.Call(InspectWithAppleId, {"secret"}).Value().Ok);
    const AppleProfile bound = client.Call(BindingWithAppleId, {"secret"}).Value();
    EXPECT_EQ(client.Call(BindingWithAppleId, {"secret"}).Value().Sub, bound.Sub);
    EXPECT_EQ(client.Call(BindingWithAppleId, {"a second"}).Error(), 0);

    const std::string credential = R"({"identityToken":"secret"})";
    const RawClient other = NewGuest();
    EXPECT_TRUE(other.Call(Inspect, {UniversalSdkType::Apple, credential}).Value().Ok);
    EXPECT_FALSE(other.Call(InspectWithGooglePlay, {"secret"}).Value().Ok);
    EXPECT_EQ(other.Call(Bind, {UniversalSdkType::Apple, credential}).Error(), 0);
    EXPECT_TRUE(other.Call(BindingWithGooglePlay, {"secret"}).Value().OpenId);
    EXPECT_EQ(other.Call(Login, {.LoginType = UniversalSdkType::Apple, .Credential = credential}).Value().Player->Id,
              player);
}

}  // namespace login_test
