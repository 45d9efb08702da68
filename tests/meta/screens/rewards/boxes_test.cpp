#include <gmock/gmock.h>

#include "meta/restarted_game.h"
#include "meta/screens/rewards/treasure_box_open_result_view.h"
#include "online/backend/user_payment_client.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace boxes_test {

constexpr int Basket = 14, Hamper = 15, Chest = 16;
constexpr char Shown[] = "treasure_box_open_result_view";

struct BoxesTest : RestartedGame<> {
    void Start() {
        if (game) Quit();
        game.emplace(disk.Path());
        game->SignIn(road.Url());
    }

    // Fills the slots. A box is an item and the time at which it began to unlock, or -1 if it is locked.
    void Give(std::initializer_list<std::pair<int, int64_t>> boxes) {
        std::string list;
        int slot = 0;
        for (const auto& [item, openTime] : boxes) {
            list += fmt::format(R"({}{{"Id": "00000000-0000-0000-0000-{:012}", "ItemId": {}, "OpenTime": {},
                                "SlotIndex": {}, "StarCount": -1}})",
                                slot ? "," : "", ++given, item, openTime, slot);
            ++slot;
        }
        server.Sql(
            "UPDATE players SET state = json_set(state, '$.assets.DiamondCount', 20, "
            "'$.assets.UserTreasureBoxes', json('[" +
            list + "]'))");
        ASSERT_TRUE(game->Await(Assets().FetchUserAssets()));
    }

    void TapSlot(int slot) {
        game->TapAt(RectTransform::Of(*game->Named("boxes/slots").Child(slot)).WorldRect().Center());
        game->Wait(0.5);
    }
    void WaitForAnswer() {
        game->WaitForAnswers();
        game->Await(game->Account().Need<AccountCalls>().Settled());
        game->Wait(0.6);
    }
    bool IsShown(std::string_view path) {
        return game->WaitFor([&] { return game->IsThere(path); });
    }
    void TakeAll() {
        game->Wait(0.5);
        game->Tap("ClickBtn");
        ASSERT_TRUE(IsShown("reward_fly_view"));
        game->Wait(0.5);
        game->Tap("SkipButton");
        game->Wait(2);
        EXPECT_GT(game->Named("ContentHolder").ChildCount(), 1);
        game->Tap("ClickBtn");
        game->Wait(0.5);
        EXPECT_FALSE(game->IsThere(Shown));
    }
    GamePaymentManager& Assets() { return game->Account().Need<GamePaymentManager>(); }
    int Requests(const OperationInfo& call) const { return road.CountRequests(call); }

    int given = 0;  // Gives each box its own id.
};

TEST_F(BoxesTest, ABoxIsUnlockedAndOpenedWhateverTheNetworkLoses) {
    Start();
    Give({{Hamper, -1}, {Chest, -1}});  // A Basket would unlock in seconds, perhaps before the next check.
    TapSlot(0);
    ASSERT_TRUE(game->IsThere("UnlockButton"));
    road.Lose(UserPaymentApi::UnlockTreasureBox, LossyRoad::Loses::Requests);
    game->Tap("UnlockButton");
    WaitForAnswer();
    EXPECT_TRUE(game->IsThere("UnlockButton"));
    road.Lose(UserPaymentApi::UnlockTreasureBox, LossyRoad::Loses::Replies);
    game->TapTwice("UnlockButton");
    WaitForAnswer();
    EXPECT_EQ(Requests(UserPaymentApi::UnlockTreasureBox), 2);
    EXPECT_FALSE(game->IsThere("UnlockButton")) << "it unlocks";
    game->Tap("window/close");
    game->Wait(0.5);
    TapSlot(1);
    EXPECT_FALSE(game->IsThere("UnlockButton")) << "one at a time";
    EXPECT_TRUE(game->IsThere("OpenByDiamondButton"));
    game->Tap("window/close");

    constexpr int UnlockSeconds = 300;
    server.clock.Advance(std::chrono::seconds(UnlockSeconds));
    game->Frame({}, UnlockSeconds);
    TapSlot(0);
    ASSERT_TRUE(IsShown(Shown));
    const int coins = Assets().Coin();
    TakeAll();
    EXPECT_EQ(Assets().Coin(), coins);
    EXPECT_EQ(Assets().TreasureBoxList().size(), 1);
    Start();
    game->Wait(2);
    EXPECT_FALSE(game->IsThere(Shown)) << "its list was seen";
}

TEST_F(BoxesTest, WhatABoxHasBroughtIsListedOnceAfterACrash) {
    Start();
    Give({{Chest, 1000}});
    TapSlot(0);
    ASSERT_TRUE(IsShown(Shown));
    Start();
    ASSERT_TRUE(IsShown(Shown));
    game->Wait(2);
    EXPECT_GT(game->Named("ContentHolder").ChildCount(), 1);
    Start();
    game->Wait(2);
    EXPECT_FALSE(game->IsThere(Shown));
}

// The player learns the contents even after a restart.
TEST_F(BoxesTest, ABoxWhoseAnswerWasLostTellsWhatItHasBrought) {
    Start();
    for (const bool crashes : {false, true}) {
        SCOPED_TRACE(crashes);
        Give({{Chest, 1000}});
        road.Lose(UserPaymentApi::OpenTreasureBox, LossyRoad::Loses::Replies);
        const int asked = Requests(UserPaymentApi::OpenTreasureBox);
        TapSlot(0);
        // The game asks once more.
        game->WaitFor([&] { return Requests(UserPaymentApi::OpenTreasureBox) == asked + 2; });
        WaitForAnswer();
        EXPECT_FALSE(game->IsThere(Shown));
        road.Restore(std::string(UserPaymentApi::OpenTreasureBox.path));
        crashes ? Start() : game->app.Need<Scenes>().Load(MenuSceneName);
        game->Frame();
        ASSERT_TRUE(IsShown(Shown));
        const int coins = Assets().Coin();
        TakeAll();
        EXPECT_EQ(Assets().Coin(), coins) << "granted once";
    }
}

TEST_F(BoxesTest, TwoTapsPayOnce) {
    Start();
    Give({{Chest, -1}});
    const int diamonds = Assets().Diamond();
    TapSlot(0);
    game->TapTwice("OpenByDiamondButton");
    ASSERT_TRUE(IsShown(Shown));
    EXPECT_EQ(Requests(UserPaymentApi::OpenTreasureBox), 1);
    EXPECT_EQ(Assets().Diamond(), diamonds - 2);
    EXPECT_TRUE(game->WaitFor([&] { return !game->IsThere("treasure_box_detail_view"); }));
}

TEST_F(BoxesTest, ABoxThatStaysClosedStaysOnTheShelf) {
    Start();
    Give({{Chest, 1000}});
    road.Refuse(UserPaymentApi::OpenTreasureBox, ErrorKind::TREASURE_BOX_NOT_TIME_YET);
    TapSlot(0);
    WaitForAnswer();
    EXPECT_TRUE(game->IsThere("hint_text_external"));
    road.Lose(UserPaymentApi::OpenTreasureBox, LossyRoad::Loses::Requests);
    TapSlot(0);
    WaitForAnswer();
    EXPECT_FALSE(game->IsThere(Shown));
    EXPECT_EQ(Assets().TreasureBoxList().size(), 1);
    road.Restore(std::string(UserPaymentApi::OpenTreasureBox.path));
    TapSlot(0);
    EXPECT_TRUE(IsShown(Shown));
}

// Two taps upgrade the box, and a third opens it. Only item 1 flies.
TEST_F(BoxesTest, EveryRewardIsListedWhetherOrNotItFlies) {
    Start();
    const auto view = game->app.Need<EUIViewManager>().Show<TreasureBoxOpenResultView>(
        Shown, OpenedTreasureBox{{{Basket, 1}, {1, 50}, {9999, 1}}, 0, {Hamper, Chest}}, false);
    game->Wait(0.5);
    EXPECT_TRUE(view->UpgradeNodeRoot->IsActive());
    EXPECT_EQ(view->ClickText->Text(), "") << "a tap does not open it yet";
    for (int tap = 0; tap < 3; ++tap) game->Tap("ClickBtn");
    ASSERT_TRUE(IsShown("reward_fly_view"));
    EXPECT_FALSE(view->UpgradeNodeRoot->IsActive());
    game->Wait(1.5);
    game->TapAt({640, 360});
    game->Wait(2);
    EXPECT_EQ(view->ContentHolder->ChildCount(), 3);
    game->Tap("ClickBtn");
    game->Wait(0.5);
    EXPECT_FALSE(view);
}

}  // namespace boxes_test
