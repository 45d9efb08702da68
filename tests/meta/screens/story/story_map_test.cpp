#include "meta/screens/story/story_map_panel.h"

#include <gtest/gtest.h>

#include "meta/game_at_the_menu.h"
#include "meta/lessons/lesson_rewards.h"
#include "online/backend/game_client.h"
#include "online/lossy_road.h"
#include "server/test_server.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace story_map_test {

struct Story : testing::Test, GameAtTheMenu {
    Story() {
        SignIn(road.Url());
        server.Sql("UPDATE players SET state = json_set(state, '$.storyMaps', json('[0,1]'))");
        Await(Maps().FetchDataFromServer());
    }

    void ReturnFromLesson(std::string redirect) {
        app.Need<LoadingManager>().MenuRedirect = std::move(redirect);
        app.Need<Scenes>().Load(MenuSceneName);
        Wait(0.5);
    }
    void Pass(int lesson) {
        Await(Account().Need<AccountCalls>().Settled());  // Nothing can be claimed while the account is fetched.
        EXPECT_TRUE(Await(Maps().ClaimRewardWithoutScore(lesson)).Succeeded());
    }
    void OpenChart() {
        Tap("ways/story");
        Wait(0.5);
    }
    void TapNode(int map) {
        const auto nodes = Chart()->GetObject().GetAllWithin<StoryMapNode>();
        TapAt(RectTransform::Of(nodes.at(size_t(map))->GetObject()).WorldRect().Center());
    }
    bool IsSelected(std::string_view map) {
        const std::string name = app.Need<Localization>().GetLocalizedStr("map_name_" + std::string(map));
        return Chart()->TextMapTitle->ParsedText().starts_with(name);
    }

    GameMapManager& Maps() { return Account().Need<GameMapManager>(); }
    Ref<StoryMapPanel> Chart() { return app.Need<Scenes>().Find<StoryMapPanel>(); }

    TestServer server;
    LossyRoad road{server.Port()};
};

// The lesson's reward is shown even if the player closes the chart at once.
TEST_F(Story, LeadsOnFromAPassedLesson) {
    ReturnFromLesson("StoryMapPanel/1/PlayRewards");
    EXPECT_TRUE(IsSelected("story_ink"));
    Tap("story_map_panel/sheet/close");
    EXPECT_TRUE(WaitFor([this] { return IsThere("reward_fly_view"); }));

    app.Need<EUIViewManager>().Clear();
    ReturnFromLesson("StoryMapPanel/1/");
    EXPECT_TRUE(IsSelected("story_first_walls"));
    Wait(2);
    EXPECT_FALSE(IsThere("reward_fly_view"));
}

// The player only ever presses "Start".
TEST_F(Story, LeadsThroughAllLessonsInOrder) {
    ReturnFromLesson("StoryMapPanel/1/PlayRewards");
    for (int lesson = 2; lesson < 9; ++lesson) {
        Tap("details/ButtonStart");
        ASSERT_TRUE(WaitFor([this] { return SceneName() == LoadingSceneName; }));
        ASSERT_EQ(app.Need<LoadingManager>().CurrentTypedMapId(), lesson);
        Pass(lesson);
        app.Need<EUIViewManager>().Clear();
        ReturnFromLesson(fmt::format("StoryMapPanel/{}/PlayRewards", lesson));
    }
    EXPECT_TRUE(IsSelected("story_workshops")) << "the last one";
}

TEST_F(Story, OpensWhereThePlayerHasLeftIt) {
    OpenChart();
    TapNode(1);
    Tap("story_map_panel/sheet/close");
    Wait(0.5);
    OpenChart();
    EXPECT_TRUE(IsSelected("story_first_walls")) << "though it is passed";
}

TEST_F(Story, PresentsARewardOnceTheGameKnowsWhatItHasChanged) {
    road.Lose(GameApi::GetUserStoryMapPlayedInfo, LossyRoad::Loses::Requests);
    EXPECT_TRUE(Await(Maps().ClaimRewardWithoutScore(2)).Succeeded());
    ReturnFromLesson("StoryMapPanel/2/PlayRewards");
    EXPECT_TRUE(IsSelected("story_fields")) << "no lesson is left out";
    Wait(2);
    EXPECT_FALSE(IsThere("reward_fly_view"));
    road.Lose(GameApi::GetUserStoryMapPlayedInfo, LossyRoad::Loses::Nothing);
    EXPECT_TRUE(WaitFor([this] { return IsThere("reward_fly_view"); }));
}

TEST_F(Story, RefusesALockedMap) {
    OpenChart();
    TapNode(3);
    EXPECT_TRUE(IsSelected("story_fields"));
    TapNode(4);
    EXPECT_TRUE(IsThere("hint_text_external"));
    EXPECT_TRUE(IsSelected("story_fields"));
    Wait(0.5);
    Tap("details/ButtonStart");
    PassLoadingScene();
    EXPECT_EQ(app.Need<LoadingManager>().CurrentTypedMapId(), 3);
}

TEST_F(Story, AsksBeforeAMapThatPaysNothingMore) {
    OpenChart();
    TapNode(1);
    Tap("details/ButtonStart");
    Wait(0.5);
    ASSERT_TRUE(IsThere("new_confirm_view_external"));
    Tap("buttons/cancel");
    Wait(0.5);
    ASSERT_TRUE(Chart());
    Tap("details/ButtonStart");
    Wait(0.5);
    Tap("buttons/confirm");
    EXPECT_TRUE(WaitFor([this] { return SceneName() == LoadingSceneName; }));
}

// The reward of a lesson may come late, while the player looks at the chart.
TEST_F(Story, OpensTheNextMapsAsSoonAsOneIsPaid) {
    OpenChart();
    const Ref<StoryMapNode> woods = Chart()->GetObject().GetAllWithin<StoryMapNode>().at(4);
    EXPECT_EQ(woods->TextName->Text(), "???");
    road.Lose(GameApi::GetUserStoryMapPlayedInfo, LossyRoad::Loses::Requests);
    EXPECT_TRUE(Await(Maps().ClaimRewardWithoutScore(2)).Succeeded());
    EXPECT_NE(woods->TextName->Text(), "???");
    EXPECT_TRUE(woods->ButtonClick->interactable);
}

// The server may refuse a claim, for example because the session ended during the lesson.
TEST_F(Story, PaysALessonLaterThatWasRefusedForAnotherReason) {
    auto& rewards = *LessonRewards::Of(app);
    rewards.Earn(2);
    road.Refuse(GameApi::ClaimStoryMapRewardWithoutScore, ErrorKind::INTERNAL_ERROR);
    Await(rewards.Claim(2));
    road.Lose(GameApi::ClaimStoryMapRewardWithoutScore, LossyRoad::Loses::Nothing);
    Await(rewards.ClaimAll());
    EXPECT_EQ(Maps().GetStoryMapUnlockState(2), StoryMapUnlockState::Passed);
}

}  // namespace story_map_test
