#include <gtest/gtest.h>

#include "meta/game_at_the_menu.h"
#include "meta/screens/story/advice_select_panel.h"
#include "meta/screens/story/summary_panel.h"
#include "server/test_server.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace advices_test {

// The summary lists the advices in the order in which the player chose them.
TEST(Advices, ComeAlongIntoTheRunsSummary) {
    GameAtTheMenu game;
    auto& views = game.app.Need<EUIViewManager>();
    int begun = 0;
    const auto panel = views.Show<AdviceSelectPanel>("advice_select_panel", [&] { ++begun; });
    panel->InitOptions({{101, 3}, {102, 1}, {103, 2}, {104, 1}});
    const auto advices = panel->allAdviceContentHolder->GetAllWithin<UIAdviceSelectItem>();
    for (size_t tapped : {0u, 1u, 2u, 3u, 0u, 0u}) advices[tapped]->OnClick();
    EXPECT_TRUE(game.IsThere("hint_text_external")) << "a fourth does not fit";
    EXPECT_EQ(panel->allAdviceContentHolder->ChildCount(), 1);
    panel->OnConfirm();

    const auto summary = game.app.Need<Scenes>().Find<SummaryPanel>();
    std::vector<int> taken;
    for (const Ref<UIAdviceSelectItem>& item : summary->adviceContentHolder->GetAllWithin<UIAdviceSelectItem>())
        taken.push_back(item->itemData.ItemId);
    EXPECT_EQ(taken, (std::vector{102, 103, 101}));
    summary->OnClickBack();
    game.Frame();
    EXPECT_TRUE(game.IsThere("advice_select_panel"));

    game.app.Need<Scenes>().Find<AdviceSelectPanel>()->OnConfirm();
    game.Frame();
    game.app.Need<Scenes>().Find<SummaryPanel>()->OnClickStartGame();
    EXPECT_EQ(begun, 1);
    EXPECT_FALSE(views.HasOpenViewOrPanel());
}

TEST(Advices, AreUsedUpWhenTheRunBegins) {
    constexpr int Advice = 101;
    TestServer server;
    GameAtTheMenu game;
    game.SignIn(server.Url());
    server.Sql(R"(UPDATE players SET state = json_set(state, '$.assets.UserItems',
        json('[{"ItemId": 101, "ItemCount": 2}]')))");
    bool hasBegun = false;
    NewRun run = {.advices = {{Advice, 2}}, .start = [&] { hasBegun = true; }};
    const auto summary =
        game.app.Need<EUIViewManager>().Show<SummaryPanel>("summary_panel", SummaryFrom::NewGame, std::move(run));
    summary->OnClickStartGame();
    EXPECT_FALSE(hasBegun) << "first the server is told";
    EXPECT_TRUE(game.WaitFor([&] { return hasBegun; }));
    EXPECT_EQ(server.Sql("SELECT json_extract(state, '$.assets.UserItems[0].ItemCount') FROM players"), "1\n");
}

}  // namespace advices_test
