#include "online/accounts/session/account_cache.h"

#include "online/accounts/account_fixture.h"

namespace account_cache_test {

struct AccountCache : AccountFixture {};

// A lost cache is replaced by its backup. A sign-out must remove the session from both.
TEST_F(AccountCache, HasNoSessionAnywhereAfterASignOut) {
    StartSignedIn();
    const int64_t player = app->State().User.PlayerId;
    StartSignedIn();
    app->Manager().Logout();
    app.reset();
    std::filesystem::remove(machine / "player/servers/embedded/Cache.json");
    Start();
    EXPECT_FALSE(app->Sdk().HasSession());
    EXPECT_EQ(app->Outcome(app->Sdk().Renew()), LoginErrorCode::Unauthenticated);
    StartSignedIn();
    EXPECT_EQ(app->State().User.PlayerId, player) << "the guest has only his id to prove who he is";
}

TEST_F(AccountCache, HasNoSessionOfAnotherWhoWasThereBefore) {
    StartSignedIn();
    SdkStateCache other = Accounts::Cache::GetSdkStateCache(app->Services().Core.Cache).value();
    StartSignedIn();
    other.User->Id += 1;
    Accounts::Cache::SaveSdkStateCache(app->Services().Core.Cache, other);
    app.reset();
    std::filesystem::remove(machine / "player/servers/embedded/Cache.json");
    Start();
    EXPECT_FALSE(app->Sdk().HasSession());
}

}  // namespace account_cache_test
