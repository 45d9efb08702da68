#include <gmock/gmock.h>

#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/mall/iap_manager.h"
#include "online/player/mall/store.h"
#include "online/player/player_fixture.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/progress/task_manager.h"
#include "online/player/rewards/level_rewards.h"
#include "online/player/rewards/treasure_boxes.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "online/player/story/advice_manager.h"
#include "online/player/story/free_map_reroll.h"
#include "online/player/story/game_map_manager.h"
#include "sim/data/lookups/row_lookups.h"

namespace account_changes_test {

const Guid LockedBox = *Guid::Parse("0123456789ABCDEF0123456789ABCDEF");
const Guid OpenBox = *Guid::Parse("1123456789ABCDEF0123456789ABCDEF");
constexpr int Bagged = 900, SoldOnce = 6;

using IsDone = std::function<bool()>;

template <typename T>
IsDone Begin(Task<T> task) {
    return [task] { return task.Done(); };
}

struct Change {
    const OperationInfo& operation;
    std::function<IsDone(Scope& account)> make;
};

const Change AllChanges[] = {
    {UserInfoApi::ChangeUserName,
     [](Scope& account) { return Begin(account.Need<PlayerProfile>().ChangeUserName("Eve")); }},
    {UserInfoApi::ChangeUserIcon,
     [](Scope& account) { return Begin(account.Need<PlayerProfile>().ChangeUserIcon(1)); }},
    {UserInfoApi::ChangeSignature,
     [](Scope& account) { return Begin(account.Need<PlayerProfile>().ChangeSignature("Hm.")); }},
    {UserPaymentApi::BuyCommodity,
     [](Scope& account) { return Begin(account.Need<Store>().Buy(0, PayType::Diamond)); }},
    {UserPaymentApi::BuyCommodity,
     [](Scope& account) { return Begin(account.Need<Store>().Buy(SoldOnce, PayType::Diamond)); }},
    {UserPaymentApi::BuyDailyStoreItem,
     [](Scope& account) { return Begin(account.Need<Store>().Buy(account.Need<Store>().GetDailyStoreList().at(0))); }},
    {UserPaymentApi::UseItems,
     [](Scope& account) { return Begin(account.Need<AdviceManager>().SendUseBuffItem({Bagged})); }},
    {UserPaymentApi::UnlockHero, [](Scope& account) { return Begin(account.Need<HeroManager>().UnlockHero(1)); }},
    {UserPaymentApi::UnlockTreasureBox,
     [](Scope& account) { return Begin(account.Need<TreasureBoxes>().UnlockTreasureBox(LockedBox)); }},
    {UserPaymentApi::OpenTreasureBox,
     [](Scope& account) {
         return Begin(account.Need<TreasureBoxes>().OpenTreasureBox(OpenBox, OpenTreasureBoxType::Default));
     }},
    {UserPaymentApi::FakePurchase,
     [](Scope& account) { return Begin(account.Need<IapManager>().Purchase("com.pandrel.vellaro.diamond0")); }},
    {UserPaymentApi::FakePurchase,
     [](Scope& account) { return Begin(account.Need<UserBattlePassManager>().BuySuperPass(true)); }},
    {UserCardApi::UpgradeCard,
     [](Scope& account) { return Begin(account.Need<UserCardManager>().UpgradeCard(5, false)); }},
    {UserLevelApi::ClaimLevelReward, [](Scope& account) { return Begin(account.Need<LevelRewards>().Claim(2)); }},
    {UserAttendanceApi::TakeAttendance,
     [](Scope& account) { return Begin(account.Need<UserAttendanceManager>().TakeAttendance(0)); }},
    {UserBattlePassApi::ClaimBattlePassRewards,
     [](Scope& account) {
         const BattlePassConfig& first = *GetFirstPassConfig(account.Need<Configurator>()).front();
         return Begin(account.Need<UserBattlePassManager>().ClaimReward(first, 0));
     }},
    {AchievementApi::GetAchievementReward,
     [](Scope& account) { return Begin(account.Need<AchievementManager>().GetAchievementReward(0, "forest")); }},
    {TaskApi::TakeTaskReward, [](Scope& account) { return Begin(account.Need<TaskManager>().TakeTaskReward(0)); }},
    {TaskApi::TakeDayReward, [](Scope& account) { return Begin(account.Need<TaskManager>().TakeDayReward()); }},
    {GameApi::ReRollFreeMap,
     [](Scope& account) {
         auto& reroll = account.Need<FreeMapReroll>();
         reroll.Use(0, 0);  // Uses up the free reroll, so that Pay has to ask the server.
         return Begin(reroll.Pay(0, 0));
     }},
    {GameApi::ClaimStoryMapRewardWithoutScore,
     [](Scope& account) { return Begin(account.Need<GameMapManager>().ClaimRewardWithoutScore(0)); }},
};

struct AccountChanges : PlayerFixture {
    // A player who can afford every change.
    PlayerState RichState() const {
        PlayerState state = State();
        state.assets.CoinCount = 100'000;
        state.assets.DiamondCount = 1000;
        state.assets.Level = 5;
        state.assets.UserItems = {{.ItemId = Bagged, .ItemCount = 2}};
        state.assets.UserCards.clear();
        for (const ItemConfig& item : tables.Get<ItemConfig>()) {
            if (item.IsCard()) state.assets.UserCards.push_back({.CardId = item.id, .CardExp = 100});
        }
        const std::vector<int>& boxes = tables.GetParameters().EXPLORE_EVENT_QUALITY_BOX_LIST;
        state.assets.UserTreasureBoxes = {{.Id = LockedBox, .ItemId = boxes[0], .SlotIndex = 0},
                                          {.Id = OpenBox, .ItemId = boxes[1]}};
        state.firstPass.Exp = 1000;
        state.achievements = {{.ConfigId = 0, .Target = "forest", .Progress = 5}};
        state.task.TaskList = {{.Id = 0, .Progress = 1000}};
        state.task.FinishedCount = 3;
        return state;
    }

    static PlayerState StateFor(const Change& change, PlayerState state) {
        if (change.operation.path == TaskApi::TakeDayReward.path) state.task.TaskList.clear();
        return state;
    }

    // The player's data as the screens get them.
    static std::string Known(const Scope& account) {
        const auto& assets = account.Need<GamePaymentManager>();
        const auto& pass = account.Need<UserBattlePassManager>().BattlePassInfo();
        const auto& store = account.Need<Store>();
        std::string known = fmt::format("{} coins, {} diamonds, level {}", assets.Coin(), assets.Diamond(),
                                        account.Need<AccountLevel>().LevelInfo()->Level);
        const auto add = [&](const char* name, const auto& value) {
            known += fmt::format("\n{}: {}", name, WriteJson(value));
        };
        UserInfo profile = *account.Need<PlayerProfile>().User();
        add("profile", profile);
        add("level", *account.Need<AccountLevel>().LevelInfo());
        add("items", assets.ItemList());
        add("heroes", assets.HeroList());
        for (const UserCardItemData& card : assets.CardList()) add("card", CardItemData(card));
        for (const TreasureBoxItemData& box : assets.TreasureBoxList())
            known += fmt::format("\nbox {} {} {}", box.ItemId, box.SlotIndex, box.OpenTime);
        add("offers", store.GetDailyStoreList());
        known +=
            fmt::format("\nbought {} {}", store.GetCommodityBoughtCount(0), store.GetCommodityBoughtCount(SoldOnce));
        add("first pass", *pass->FirstPass);
        add("attendance", *account.Need<UserAttendanceManager>().UserAttendanceData());
        add("achievement", *account.Need<AchievementManager>().GetUserAchievement(0, "forest"));
        add("tasks", *account.Need<TaskManager>().UserBeginnerTask());
        known += fmt::format("\nstory {}", int(account.Need<GameMapManager>().GetStoryMapUnlockState(0)));
        return known;
    }
};

// The player taps repeatedly, whatever happens to the first call.
TEST_F(AccountChanges, AreMadeOnceAndThenKnown) {
    using Loses = LossyRoad::Loses;
    Scope& account = Start();
    account.Need<LoadingManager>().SetFreeMapRerollTimes(0, 0, 1);
    const PlayerState rich = RichState();
    auto& calls = account.Need<AccountCalls>();
    for (const Change& change : AllChanges) {
        for (const Loses lost : {Loses::Nothing, Loses::Requests, Loses::Replies}) {
            SCOPED_TRACE(fmt::format("{}, lost: {}", change.operation.path, int(lost)));
            SetState(StateFor(change, rich));
            FetchAll();
            const std::string before = Known(account);
            const int requests = road.CountRequests(change.operation);
            road.Lose(change.operation, lost);
            const IsDone first = change.make(account);
            for (int tap = 0; tap < 3; ++tap) change.make(account);
            app->RunUntil(first);
            if (!calls.MayChange()) change.make(account);  // This change must be refused.
            app->Await(calls.Settled());
            const std::string after = Known(account);
            EXPECT_EQ(road.CountRequests(change.operation), requests + 1);
            EXPECT_EQ(after == before, lost == Loses::Requests) << after;
            FetchAll();
            EXPECT_EQ(Known(account), after);
        }
    }
}

// Another device has spent the coins. This game learns of that when the server refuses an upgrade.
TEST_F(AccountChanges, ThatAreRefusedShowWhatIsLeft) {
    Scope& account = Start();
    SetState(RichState());
    FetchAll();
    PlayerState poor = RichState();
    poor.assets.CoinCount = 7;
    poor.assets.UserTreasureBoxes.clear();
    SetState(poor);
    const auto& assets = account.Need<GamePaymentManager>();
    EXPECT_FALSE(app->Await(account.Need<UserCardManager>().UpgradeCard(5, false)));
    app->Await(account.Need<AccountCalls>().Settled());
    EXPECT_EQ(assets.Coin(), 7);
    EXPECT_TRUE(assets.TreasureBoxList().empty());
}

TEST_F(AccountChanges, ThatAnotherDeviceHasMadeAreKnownOnceTheyAreRefused) {
    Scope& account = Start();
    const PlayerState rich = RichState();
    for (const Change& change : AllChanges) {
        SCOPED_TRACE(change.operation.path);
        SetState(StateFor(change, rich));
        FetchAll();
        app->RunUntil(change.make(account));
        const PlayerState changed = State();
        SetState(StateFor(change, rich));
        FetchAll();
        SetState(changed);
        app->RunUntil(change.make(account));
        if (WriteJson(State()) != WriteJson(changed)) continue;  // The server allows this change twice.
        app->Await(account.Need<AccountCalls>().Settled());
        const std::string known = Known(account);
        FetchAll();
        EXPECT_EQ(Known(account), known);
    }
}

TEST_F(AccountChanges, OfTheNameOnAnotherDeviceAreShown) {
    Scope& account = Start();
    server.Sql("UPDATE players SET state = json_set(state, '$.info.Name', 'Berta')");
    app->Await(account.Need<PlayerAccount>().Refresh());
    EXPECT_EQ(account.Need<PlayerProfile>().User()->Name, "Berta");
}

TEST_F(AccountChanges, ALineThatIsDownIsToldOfOnce) {
    Scope& account = Start();
    int hints = 0;
    app->Need<ServerUtils>().OnHint.Listen(*app, [&](const std::string&) { ++hints; });
    road.Cut();
    app->Await(account.Need<PlayerProfile>().ChangeUserName("Eve"));
    const double end = app->Need<FrameClock>().RealTime() + 300;
    app->PlayUntil([&] { return app->Need<FrameClock>().RealTime() > end; }, 0.1);
    EXPECT_EQ(hints, 1);
}

// While the line is down, the pauses between two fetches grow to 30 s.
TEST_F(AccountChanges, AreNotHeldUpByThePauseBeforeTheNextFetch) {
    Scope& account = Start();
    auto& profile = account.Need<PlayerProfile>();
    road.Cut();
    app->Await(profile.ChangeUserIcon(1));
    const double end = app->Need<FrameClock>().RealTime() + 100;
    app->PlayUntil([&] { return app->Need<FrameClock>().RealTime() > end; }, 0.1);
    road.Restore("");
    EXPECT_EQ(app->Await(profile.ChangeUserIcon(2)), ErrorKind::TEMPORARY_UNAVAILABLE);
    app->Await(account.Need<AccountCalls>().Settled());  // Meanwhile the app's clock stands still.
    EXPECT_EQ(app->Await(profile.ChangeUserIcon(2)), ErrorKind::SUCCESS);
}

}  // namespace account_changes_test
