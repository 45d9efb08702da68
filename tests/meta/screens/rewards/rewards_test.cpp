#include <limits>

#include "engine/ui/core/canvas_group.h"
#include "meta/meta_start.h"
#include "meta/screens/rewards/bag_panel.h"
#include "meta/screens/rewards/reward_fly_view.h"
#include "online/backend/server_time_manager.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/items/bag_item.h"
#include "view/ui/widgets/items/item_texts.h"

namespace rewards_test {

constexpr int Coin = 1, Gatekeeper = 4, SporePicker = 21;

// A player without a server. The tests give him his cards, boxes and coins.
struct Rewards : MenuScreensFixture {
    Rewards() {
        StartMeta(app);
        app.Get<Analytics>();
        app.Get<ServerTimeManager>();
    }
    GamePaymentManager& Assets() { return app.Get<GamePaymentManager>(); }
    void TapAnywhere() { TapAt(Beside); }
};

TEST_F(Rewards, ATapEndsWhatMovesAndTheNextOneGoesOn) {
    Assets().UnpackAssetChange(
        UserAssetsChange{.CardChange = CardChange{.AddList = {{.CardId = SporePicker, .CardExp = 25}}}});
    std::string told;
    menuViews.ShowRewardFlyView({30, {SporePicker, 25}, [&] { told += "end "; }, [&] { told += "before "; }, {}});
    menuViews.ShowRewardFlyView({30, {Coin, 1}, {}, {}, [&] { told += "skip "; }});
    const auto view = menuViews.GetVisibleUI<RewardFlyView>();
    const auto& cards = view->CardFlyHolder->Children();
    ASSERT_EQ(cards.size(), 10u);
    EXPECT_FALSE(cards.front()->Get<BagItem>()->CountText->GetObject().IsActive());
    EXPECT_TRUE(view->TabCanUpgrade->IsActive());

    Wait(0.5);  // At first, the view ignores taps.
    TapAnywhere();
    EXPECT_TRUE(view->IsPanelAnimationComplete());
    EXPECT_EQ(cards.back()->Get<BagItem>()->CountText->Text(), "25");
    EXPECT_TRUE(cards.back()->Get<BagItem>()->NewTag->IsActive()) << "they are the first";
    Frame();
    EXPECT_TRUE(view->ClickText->IsActive());
    EXPECT_EQ(told, "");
    TapAnywhere();
    EXPECT_EQ(told, "before ");
    const auto next = menuViews.GetVisibleUI<RewardFlyView>();
    ASSERT_TRUE(next && next != view);
    EXPECT_EQ(next->CardFlyHolder->ChildCount(), 1);
    Wait(0.5);
    EXPECT_EQ(told, "before end ");
    Tap("SkipButton");
    EXPECT_EQ(told, "before end skip ");
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
}

// A gatekeeper is never new, because every player begins with some.
TEST_F(Rewards, OnlyACardThatWasMissingIsNew) {
    const std::tuple<int, int, bool> cases[] = {
        {Gatekeeper, 0, false}, {SporePicker, 0, true}, {SporePicker, 1, false}};
    for (const auto& [card, level, isNew] : cases) {
        Assets().UnpackAssetChange(UserAssetsChange{
            .CardChange = CardChange{.AddList = {{.CardId = card, .CardLevel = level, .CardExp = 2}}}});
        EXPECT_EQ(IsNewCard(app, card, 2), isNew) << card << ' ' << level;
    }
}

TEST_F(Rewards, MoneyIsCountedAndWaitsForATap) {
    Show(R"({"children": [{"base": "money_buttons", "rect": ["top_right", 0, 0, 0, 48]}]})");
    Assets().OnCoinChanged(100);
    menuViews.ShowRewardFlyView({30, {Coin, 60}});
    const auto view = menuViews.GetVisibleUI<RewardFlyView>();
    const Label& balance = *view->GetObject().Get<RewardFlyViewAnimation>()->ProgressBarText;
    EXPECT_EQ(balance.Text(), "Coins 40");
    EXPECT_FALSE(view->IconImg->GetObject().IsActive()) << "its model is there";
    Wait(5);
    EXPECT_EQ(balance.Text(), "Coins 100");
    EXPECT_TRUE(view->ClickText->IsActive());
    TapAnywhere();
    Wait(0.5);
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
}

TEST_F(Rewards, TwoTapsInOneFrameSkipOne) {
    std::string told;
    for (const char* name : {"first ", "second "})
        menuViews.ShowRewardFlyView({30, {Coin, 1}, {}, {}, [&told, name] { told += name; }});
    Wait(0.5);
    const Ref<Button> skip = menuViews.GetVisibleUI<RewardFlyView>()->SkipButton;
    skip->onClick.Raise();
    if (skip) skip->onClick.Raise();
    Frame();
    EXPECT_EQ(told, "first ");
}

// The bag may lose a box that the player has selected.
TEST_F(Rewards, TheBagFollowsWhatThePlayerHas) {
    constexpr int Parcel = 14, Trunk = 37;
    const auto box = [](uint8_t number, int item) { return UserTreasureBox{.Id = {{number}}, .ItemId = item}; };
    Assets();
    const auto bag = menuViews.Show<BagPanel>("bag_panel");
    Frame();
    EXPECT_TRUE(bag->notice->GetObject().IsActive());
    Assets().UnpackAssetChange(UserAssetsChange{
        .TreasureBoxChange = TreasureBoxChange{.AddList = {box(1, Parcel), box(2, Parcel), box(3, Trunk)}}});
    Frame();
    EXPECT_FALSE(bag->notice->GetObject().IsActive());
    const auto isSelected = [&](int place) {
        return bag->BagHolder->Child(place)->Get<BagItem>()->SelectImage->IsActive();
    };
    EXPECT_TRUE(isSelected(0));
    bag->BagHolder->Child(1)->Get<Button>()->onClick.Raise();
    EXPECT_TRUE(isSelected(1) && !isSelected(0));

    Assets().UnpackAssetChange(UserAssetsChange{.TreasureBoxChange = TreasureBoxChange{.RemoveList = {Guid{{1}}}}});
    Frame();
    EXPECT_TRUE(isSelected(0)) << "the same box, at its new place";
    EXPECT_FALSE(bag->BagHolder->Child(2)->IsActive());
    Assets().UnpackAssetChange(
        UserAssetsChange{.TreasureBoxChange = TreasureBoxChange{.RemoveList = {Guid{{2}}, Guid{{3}}}}});
    bag->BagHolder->Child(1)->Get<Button>()->onClick.Raise();
    Frame();
    EXPECT_TRUE(bag->notice->GetObject().IsActive());
}

// A view covers the player's card, so the experience flies to a copy of the card.
TEST_F(Rewards, ExperienceFliesToThePlayersCard) {
    app.Get<AccountLevel>().SetLevelInfo({.Level = 6, .LevelScore = 40});
    app.Get<AccountLevel>().TakeGainedScore();
    Show(R"({"children": [{"name": "card", "rect": [200, 80], "Image": {}}, {"rect": [400, 400], "Image": {}},
        {"name": "copy", "rect": [200, 80], "Image": {}, "CanvasGroup": {"alpha": 0}, "FlyingTargetCopy": {"original": "/card"}}],
        "MenuSceneIconFlyControl": {"PlayerCard": "card", "PlayerCardCopy": "copy"}})");
    const auto flying = [&] { return canvas->GetObject().Parent()->GetAllWithin<FlyingIconScreenPosOnly>().size(); };
    app.Get<AccountLevel>().OnLevelChanged(7, 10);
    Wait(0.25);
    EXPECT_EQ(flying(), 3u);
    EXPECT_EQ(Named<CanvasGroup>("copy").alpha, 1);
    Wait(4);
    EXPECT_EQ(flying(), 0u);
    EXPECT_EQ(Named<CanvasGroup>("copy").alpha, 0);
    EXPECT_EQ(app.Get<AccountLevel>().TakeGainedScore(), 0);

    const int toLevel7 = app.Need<Configurator>().Get<UserLevelConfig>().At(7)->level_score;
    using Key = UserRemoteDataUtils::Key;
    app.Need<UserRemoteDataUtils>().SetInt(Key::LAST_USER_LEVEL, 6);
    app.Need<UserRemoteDataUtils>().SetInt(Key::LAST_USER_LEVEL_SCORE, 40);
    EXPECT_EQ(app.Get<AccountLevel>().TakeGainedScore(), toLevel7 - 40 + 10);
    app.Get<AccountLevel>().SetLevelInfo({.Level = std::numeric_limits<int>::max()});  // Higher than any in the table.
    Wait(0.25);
    EXPECT_GT(flying(), 0u);
}

}  // namespace rewards_test
