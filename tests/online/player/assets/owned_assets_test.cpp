#include <gmock/gmock.h>

#include <future>

#include "online/backend/game_client_event.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/mall/iap_manager.h"
#include "online/player/mall/store.h"
#include "online/player/player_fixture.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/rewards/treasure_boxes.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "sim/data/lookups/row_lookups.h"

namespace owned_assets_test {

using testing::ElementsAre;

using OwnedAssets = PlayerFixture;

Guid BoxId(int number) { return *Guid::Parse(fmt::format("{:032}", number)); }

TEST_F(OwnedAssets, TheStoreSaysWhatIsCheapAndWhatIsBought) {
    road.Answer(UserPaymentApi::FetchCommodityList,
                {.BoughtCommodities = {{.CommodityId = 2, .Count = 3}},
                 .DailyStoreItems = {{.ItemId = 1, .Price = 1, .PriceType = PayType::Diamond},
                                     {.ItemId = 2, .Price = 900},
                                     {.ItemId = 3, .Price = 0}}});
    auto& store = Start().Need<Store>();
    std::vector<int> offers;
    for (const UserDailyStoreItem& offer : store.GetDailyStoreList()) offers.push_back(offer.ItemId);
    EXPECT_THAT(offers, ElementsAre(3, 2, 1));
    EXPECT_TRUE(store.HasFreeDailyStoreItem());
    EXPECT_EQ(store.GetCommodityBoughtCount(2), 3);

    road.Answer(UserPaymentApi::BuyDailyStoreItem, {UserAssetsChange{.NewCoin = 4}});
    EXPECT_EQ(app->Await(store.Buy(store.GetDailyStoreList().at(0))), Store::SUCCESS);
    EXPECT_FALSE(store.HasFreeDailyStoreItem());
    road.Refuse(UserPaymentApi::BuyCommodity, ErrorKind::DIAMOND_NOT_ENOUGH);
    EXPECT_EQ(app->Await(store.Buy(2, PayType::Diamond)), Store::DIAMOND_NOT_ENOUGH);
}

// The day's offers may have changed since the game has fetched them.
TEST_F(OwnedAssets, NothingIsBoughtAtAPriceThatThePlayerHasNotSeen) {
    road.Answer(UserPaymentApi::FetchCommodityList, {.DailyStoreItems = {{.ItemId = 3, .Price = 0}}});
    auto& store = Start().Need<Store>();
    road.Lose(UserPaymentApi::FetchCommodityList, LossyRoad::Loses::Replies);
    EXPECT_FALSE(app->Await(store.FetchDataFromServer(Hints::Hidden)));
    road.Answer(UserPaymentApi::FetchCommodityList, {.DailyStoreItems = {{.ItemId = 3, .Price = 120}}});
    EXPECT_EQ(app->Await(store.Buy(store.GetDailyStoreList().at(0))), Store::CONNECTION_ERROR);
    EXPECT_EQ(road.CountRequests(UserPaymentApi::BuyDailyStoreItem), 0);
    EXPECT_EQ(store.GetDailyStoreList().at(0).Price, 120);
}

TEST_F(OwnedAssets, ADifficultyThatAMatchHasOpenedIsTold) {
    road.Answer(UserPaymentApi::GetUserAssets, {.DifficultyLevels = {2}, .DifficultyStars = {0}});
    Scope& account = Start();
    std::vector<int> told;
    account.Need<GameClientEvent>().OnUnlockNewDifficulty.Listen(*app,
                                                                 [&](int difficulty) { told.push_back(difficulty); });
    road.Answer(UserPaymentApi::GetUserAssets, {.DifficultyLevels = {2, 0}, .DifficultyStars = {1, 0}});
    for (int fetch = 0; fetch < 2; ++fetch) app->Await(account.Need<GamePaymentManager>().FetchUserAssets());
    EXPECT_THAT(told, ElementsAre(1));
    using Key = UserRemoteDataUtils::Key;
    EXPECT_EQ(account.Need<UserRemoteDataUtils>().GetInt(Key::LAST_SELECTED_DIFFICULTY), 1);
}

TEST_F(OwnedAssets, ABoxMayGetBetterWithEachTap) {
    const int purple = tables.GetParameters().EXPLORE_EVENT_QUALITY_BOX_LIST.at(2);
    road.Answer(UserPaymentApi::GetUserAssets,
                {.UserTreasureBoxes = {{.Id = BoxId(1), .ItemId = purple, .StarCount = 3},
                                       {.Id = BoxId(2), .ItemId = purple}}});
    const TreasureBoxChange isGone{.RemoveList = {BoxId(1)}};
    road.Answer(UserPaymentApi::OpenTreasureBox,
                {UserAssetsChange{.TreasureBoxChange = isGone}, {{.Id = 1, .Count = 50}}});
    auto& boxes = Start().Need<TreasureBoxes>();
    const auto opening = boxes.OpenTreasureBox(BoxId(1), OpenTreasureBoxType::Default);
    EXPECT_FALSE(boxes.GetBoxToOpenUnasked()) << "a second one would be dropped";
    const auto explored = app->Await(opening).value();
    EXPECT_EQ(explored.startQuality, int(ItemQuality::Green));
    EXPECT_EQ(explored.qualityUpgradeList.size(), 4u);
    EXPECT_TRUE(std::ranges::is_sorted(explored.qualityUpgradeList));
    EXPECT_EQ(explored.qualityUpgradeList.back(), purple);
    EXPECT_EQ(explored.rewards.at(0).Count, 50);
    EXPECT_EQ(boxes.GetUnseenResult()->rewards.at(0).Count, 50) << "the game may end before it is shown";
    EXPECT_EQ(boxes.GetUnseenResult()->startQuality, explored.startQuality);
    boxes.OnResultSeen();
    EXPECT_FALSE(boxes.GetUnseenResult());

    // The menu opens this box by itself, but tries only once in each visit.
    EXPECT_EQ(boxes.GetBoxToOpenUnasked(), BoxId(2));
    road.Refuse(UserPaymentApi::OpenTreasureBox, ErrorKind::INVALID_CONFIG);
    EXPECT_FALSE(app->Await(boxes.OpenTreasureBox(BoxId(2), OpenTreasureBoxType::Default)));
    EXPECT_FALSE(boxes.GetBoxToOpenUnasked());
    boxes.OnMenuEntered();
    EXPECT_TRUE(boxes.GetBoxToOpenUnasked());
}

TEST_F(OwnedAssets, AHeroIsChosenAmongThoseThatThePlayerHas) {
    road.Answer(UserPaymentApi::GetUserAssets, {.Heroes = {0, 3, 5}});
    Scope& account = Start();
    auto& heroes = account.Need<HeroManager>();
    int changes = 0;
    account.Need<GameClientEvent>().OnSelectedHeroChanged.Listen(*app, [&] { ++changes; });
    EXPECT_FALSE(heroes.SelectHero(1));
    EXPECT_TRUE(heroes.SelectHero(3));
    const auto step = [&](int distance) {
        heroes.SelectNeighbour(distance);
        return heroes.GetSelectedHero();
    };
    EXPECT_EQ(step(1), 5);
    EXPECT_EQ(step(1), 0);
    EXPECT_EQ(step(-1), 5);
    EXPECT_EQ(changes, 4);
}

TEST_F(OwnedAssets, OnlyAnUnlockedLevelIsRemembered) {
    road.Answer(UserPaymentApi::GetUserAssets, {.DifficultyLevels = {2, 0}, .DifficultyStars = {0, 0}});
    auto& difficulties = Start().Need<DifficultyManager>();
    difficulties.RememberSelection(0, 1);
    for (const auto& [difficulty, level] : {std::pair(0, 3), {1, 1}, {2, 0}, {0, -1}})
        difficulties.RememberSelection(difficulty, level);
    EXPECT_EQ(difficulties.GetSelectedDifficulty(), 0);
    EXPECT_EQ(difficulties.GetSelectedLevel(0), 1);
}

TEST_F(OwnedAssets, WhatIsSoldOnceLooksBoughtAfterwards) {
    auto& purchases = Start().Need<IapManager>();
    const IapConfig* once = nullptr;
    for (const IapConfig& item : purchases.GetIapList()) {
        if (!item.consumable && item.diamond_value > 0) once = &item;
    }
    ASSERT_TRUE(once);
    EXPECT_FALSE(purchases.IsBought(*once));
    road.Refuse(UserPaymentApi::FakePurchase, ErrorKind::IAP_ALREADY_PURCHASED);  // Bought on another device.
    EXPECT_FALSE(app->Await(purchases.Purchase(once->iap_id)));
    EXPECT_TRUE(purchases.IsBought(*once));
}

// The embedded server restores a damaged database from a backup, which may lack the latest purchases.
TEST_F(OwnedAssets, WhatTheServerHasForgottenCanBeBoughtAgain) {
    const auto isBought = [this] {
        const auto& purchases = Start().Need<IapManager>();
        return purchases.IsBought(*purchases.GetIapConfigByIapId("com.pandrel.vellaro.diamond0"));
    };
    EXPECT_FALSE(isBought());
    const PlayerState backup = State();
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(app->Await(Account().Need<IapManager>().Purchase("com.pandrel.vellaro.diamond0")));
        Account().Need<UserRemoteDataUtils>().SetDicInt(UserRemoteDataUtils::Key::MENU_GUIDE_DIC, time, 1);
        app->PlayUntil([this] { return State().custom.StrData.starts_with("21|"); }, 0.1);
        EXPECT_TRUE(isBought());
        SetState(backup);
        EXPECT_FALSE(isBought());
    }
}

TEST_F(OwnedAssets, APassTellsItsFirstRewardThatCanBeClaimed) {
    auto& passes = Start().Need<UserBattlePassManager>();
    const std::vector<const BattlePassConfig*> levels = GetFirstPassConfig(tables);
    const auto firstOf = [&](int exp, int64_t claimed, int superLevel) {
        UserBattlePassInfo pass = {.PassId = -1, .Exp = exp, .ClaimStatus = {claimed, 0}, .SuperPassLevel = superLevel};
        road.Answer(UserBattlePassApi::FetchBattlePassInfo, {std::move(pass), std::nullopt});
        EXPECT_TRUE(app->Await(passes.FetchUserBattlePassInfo()));
        return passes.GetFirstFirstPassNotClaimedLevel();
    };
    EXPECT_EQ(firstOf(levels[2]->exp, 0b011, 0), 2);
    EXPECT_EQ(firstOf(levels[2]->exp, 0b111, 0), -1);
    const auto paysSuper = [](const BattlePassConfig* level) { return level->item_list.at(1) >= 0; };
    EXPECT_EQ(firstOf(levels.back()->exp, -1, 1), (*std::ranges::find_if(levels, paysSuper))->level);
    EXPECT_EQ(passes.GetFirstBattlePassNotClaimedLevel(), -1);
}

TEST_F(OwnedAssets, ANewSeasonIsFetchedWhenItBegins) {
    Start();
    const int before = road.CountRequests(UserBattlePassApi::FetchBattlePassInfo);
    app->time.Advance(tables.GetParameters().BATTLE_PASS_LENGTH);
    app->RunUntil([&] { return road.CountRequests(UserBattlePassApi::FetchBattlePassInfo) > before; });
}

TEST_F(OwnedAssets, ALateAnswerIsNotTheNextPlayers) {
    std::promise<void> nextHasCome;
    road.On(UserPaymentApi::BuyDailyStoreItem, [next = nextHasCome.get_future().share()](const PeerRequest&) {
        next.wait();
        return PeerAnswer::Ok(R"({"assetsChange":{"newCoin":5}})");
    });
    road.Answer(UserPaymentApi::FetchCommodityList, {.DailyStoreItems = {{.ItemId = 3}}});
    auto& store = Start().Need<Store>();
    store.Buy(store.GetDailyStoreList().at(0));
    app->RunUntil([&] { return road.CountRequests(UserPaymentApi::BuyDailyStoreItem) > 0; });
    app->Manager().Login(UniversalSdkType::Guest, {.Session = {{.Token = "a.b.c"}}, .User = {{.Id = 8}}});
    nextHasCome.set_value();
    road.Answer(UserPaymentApi::GetUserAssets, {.CoinCount = 100});
    auto& assets = Account().Get<GamePaymentManager>();
    EXPECT_TRUE(app->Await(assets.FetchUserAssets()));
    EXPECT_EQ(assets.Coin(), 100);
}

}  // namespace owned_assets_test
