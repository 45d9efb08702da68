#include <gmock/gmock.h>

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/ui_feedback.h"
#include "meta/meta_start.h"
#include "meta/restarted_game.h"
#include "meta/screens/endless/endless_panel.h"
#include "meta/screens/endless/endless_reward_detail_view.h"
#include "meta/screens/endless/endless_view.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/items/tab_box_content_item.h"

namespace endless_test {

struct Endless : MenuScreensFixture {
    Endless() { StartMeta(app); }

    EndlessView& ShowKills(int count) {
        const EndlessSavingDao run = {.KillCount = count};
        EndlessView& view = *menuViews.Show<EndlessPanel>("endless_panel")->GetObject().GetWithin<EndlessView>();
        view.ShowRun(&run, true);
        Wait(0.5);
        return view;
    }
    bool Opens(const Ref<Button>& button) {
        TapAt(button->GetRectTransform().WorldRect().Center());
        Wait(0.5);
        return bool(menuViews.GetVisibleUI<EndlessRewardDetailView>());
    }
};

// The reward's button moves along the gauge, but not beyond its end.
TEST_F(Endless, ARunIsToldWhatItHasEarned) {
    const auto& rewards = app.Need<Configurator>().Get<EndlessRewardConfig>().Rows();
    EndlessView& view = ShowKills(rewards.front().score - 1);
    EXPECT_FALSE(view.RewardProgressBar->GetObject().IsActive());
    const Ref<Object> slot = view.UICameraHolder;
    TapAt(RectTransform::Of(*slot).WorldRect().Center());
    Wait(0.5);
    EXPECT_FALSE(menuViews.GetVisibleUI<EndlessRewardDetailView>()) << "the box is only an example";
    EXPECT_FALSE(app.Need<Scenes>().Find("hint_text_external"));
    EXPECT_FALSE(Opens(view.CurrentRewardButton));
    EXPECT_TRUE(app.Need<Scenes>().Find("hint_text_external"));

    ShowKills(rewards.front().score);
    EXPECT_TRUE(Opens(view.CurrentRewardButton));
    menuViews.HideUI<EndlessRewardDetailView>();
    Wait(0.5);
    ShowKills(rewards.back().score * 3);
    const Rect bar = view.RewardProgressBar->GetObject().Get<RectTransform>()->WorldRect();
    EXPECT_FLOAT_EQ(view.CurrentRewardButton->GetRectTransform().WorldRect().Center().x, bar.Max().x);
    ASSERT_TRUE(Opens(view.CurrentRewardButton));
    const auto& contents = menuViews.GetVisibleUI<EndlessRewardDetailView>()->BoxContentHolder;
    ASSERT_EQ(contents->ChildCount(), 3);
    EXPECT_THAT(contents->Child(2)->Get<TabBoxContentItem>()->Text->Text(), testing::HasSubstr("card_quality_1"));
}

TEST_F(Endless, AnOfferSaysWhyItCannotBeBought) {
    std::string reason;
    app.Need<UiFeedback>().refusal.Listen(app, [&](const std::string& whyNot) { reason = whyNot; });
    EndlessView& view = ShowKills(0);
    for (const bool isBought : {true, false}) {
        const EndlessSavingDao run = {.BuffSelections = {{.BuffData = {1, ""}, .Bought = isBought}}};
        view.ShowRun(&run, true);
        Wait(0.5);
        Tap("tab_endless_buff_item/buy");
    }
    EXPECT_EQ(reason, "已购买过该增益");
    const auto hints = Named("menu").GetAllWithin<HintText>();
    ASSERT_EQ(hints.size(), 1u);
    EXPECT_EQ(hints[0]->text->Text(), "Not enough tomes<sprite name=endless_money>");
}

using SignedOutPlayer = RestartedGame<>;

// The page reads one file after the other. At each of them, the account may end before the page goes on.
TEST_F(SignedOutPlayer, LeavesAnEndlessPageThatStillReads) {
    const auto finishReading = [] { std::this_thread::sleep_for(std::chrono::milliseconds(25)); };
    for (int filesRead = 0; filesRead < 4; ++filesRead) {
        game.emplace().SignIn(server.Url());
        game->app.Need<EUIViewManager>().Show<EndlessPanel>("endless_panel");
        for (int file = 0; file < filesRead; ++file) {
            finishReading();
            game->Frame();
        }
        finishReading();
        game->app.Need<AccountStateManager>().ExternalLogout();
        game->Frame();
        EXPECT_TRUE(game->WaitFor([&] { return game->SceneName() == StartSceneName; }));
    }
}

}  // namespace endless_test
