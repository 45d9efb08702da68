#include "view/panels/boss/boss_event_panel.h"

#include <gmock/gmock.h>

#include <set>

#include "sim/building/building_events.h"
#include "sim/data/localization.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/text_colors.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/progress/level_up_model.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/stock/upgrade_cost_views.h"
#include "view/panels/begun_match_fixture.h"
#include "view/test_room_scene.h"
#include "view/ui/framework/screens/panel_system.h"

namespace boss_event_panel_test {

struct BossEvent : BegunMatchFixture {};

TEST_F(BossEvent, ABossIsAnsweredOnce) {
    TheMatch().Need<ResourceModel>().OnMakeResourceModification({{"wood", 10000}});
    RunMatchTo(152);
    Wait(2);
    ASSERT_TRUE(IsOpen<BossEventPanel>());
    const TabBossEventItem& tribute = *Named("offers").Child(0)->Get<TabBossEventItem>();
    EXPECT_THAT(tribute.DescText->ParsedText(), testing::HasSubstr(fmt::format(" {} (-", Stock("food"))));
    const std::string weaker = app.Need<Localization>().GetLocalizedStr("boss_event_effect_0");
    EXPECT_THAT(tribute.BuffText->Text(), testing::EndsWith(Miscs::SetDecreasedColor(weaker)));
    const std::string gift = Named("offers").Child(2)->Get<TabBossEventItem>()->DescText->ParsedText();
    EXPECT_THAT(gift, testing::HasSubstr(app.Need<Localization>().GetLocalizedStr("gift_lost_all", {"60"})));
    Tap("agree");
    EXPECT_TRUE(IsOpen<BossEventPanel>());

    TheMatch().Need<ResourceModel>().OnMakeResourceModification({{"wood", -100}});
    const int food = Stock("food"), wood = Stock("wood");
    const auto tapOffer = [this](int place) {
        TapAt(Named("offers").Child(place)->Get<RectTransform>()->WorldRect().Center());
        Wait(0.3);
    };
    tapOffer(0);
    tapOffer(2);
    DoubleTap("agree");
    ExpectNothingLeftBehind();
    EXPECT_EQ(Stock("food"), food);
    EXPECT_EQ(Stock("wood"), wood + 60);
    EXPECT_EQ(TheMatch().Need<EnemyModel>().GetBossEventId(), 2);
}

TEST_F(BossEvent, TheBackKeySaysThatABossWantsAnAnswer) {
    RunMatchTo(152);
    Wait(2);
    Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
    Frame();
    ASSERT_TRUE(app.Need<Scenes>().Find("hint_text"));
    EXPECT_EQ(Named("hint_text").GetWithin<Label>()->ParsedText(),
              app.Need<Localization>().GetLocalizedStr("panel_choose_first"));
    EXPECT_TRUE(IsOpen<BossEventPanel>());
}

TEST_F(BossEvent, ABosssWordsKeepTheirLinesWhileHisOffersUnfold) {
    RunMatchTo(149);
    std::set<size_t> lines;
    for (int frame = 0; frame < 300; ++frame) {
        Frame();
        if (!IsOpen<BossEventPanel>()) continue;
        const Ref<Object> offer = Named("offers").Child(0);
        if (offer->IsActive()) lines.insert(offer->Get<TabBossEventItem>()->DescText->Layout().Lines().size());
    }
    EXPECT_THAT(lines, testing::SizeIs(1));
}

TEST_F(BossEvent, ABossWaitsWhileThePlayerBuilds) {
    RunMatchTo(140);
    auto& placement = Scene().Need<BuildingPlacement>();
    placement.InitBuildingPlaceHolder(*TheMatch().Need<Configurator>().Get<BuildingConfig>().Find("wall_0"));
    Panels().PopPanel();  // This closes the description, so only the building remains.
    RunMatchTo(152);
    Wait(2);
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    Tap("btn_square_cancle");
    Wait(0.3);
    EXPECT_FALSE(IsOpen<BossEventPanel>()) << "not under a finger that may tap again";
    Wait(3.7);
    EXPECT_FALSE(IsOpen<BossEventPanel>()) << "he may take the next building";
    Wait(1.5);
    ASSERT_TRUE(IsOpen<BossEventPanel>());
    // The player meant to tap the map, but the panel has just opened.
    TapAt(Named("offers").Child(0)->Get<RectTransform>()->WorldRect().Center());
    Wait(1);
    EXPECT_FALSE(Named<Button>("agree").interactable);
}

TEST_F(BossEvent, ABossTakesNothingOutOfThePlayersHand) {
    RunMatchTo(140);
    Touch(1, TouchPhase::Began, {300, 300});  // The player is dragging soldiers, or the map.
    RunMatchTo(152);
    Wait(2);
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    Touch(1, TouchPhase::Ended, {300, 300});
    Wait(1);
    EXPECT_FALSE(IsOpen<BossEventPanel>()) << "he may take the next ones";

    Scene().Need<Input>().typing = true;  // The player is typing a message.
    Wait(2);
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    Scene().Need<Input>().typing = false;

    Wait(1.2);
    for (int notch = 0; notch < 3; ++notch) {  // The player zooms out.
        MoveMouse({640, 360}, 1);
        Wait(1.2);
        EXPECT_FALSE(IsOpen<BossEventPanel>());
    }
    for (int frame = 0; frame < 60; ++frame) {  // The mouse is moving towards the next soldiers.
        Frame([](Input& input) { input.mouseMovement = {4, 0}; });
    }
    Wait(0.3);
    Frame([](Input& input) { input.FeedMouse(true, {300, 300}); });
    Wait(2);
    Frame([](Input& input) { input.FeedMouse(false, {500, 300}); });
    Wait(1);
    EXPECT_FALSE(IsOpen<BossEventPanel>());

    Views().ShowUIView<ResearchResourceView>("research_resource_view");  // The player gets time to read this view.
    Wait(4);
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    Views().HideUIView(typeid(ResearchResourceView));
    Wait(1);
    EXPECT_TRUE(IsOpen<BossEventPanel>());
}

TEST_F(BossEvent, ABossDoesNotWaitForAMouseThatNeverRests) {
    RunMatchTo(140);
    const auto hasTime = [this] { return TheMatch().Need<GameTimer>().CurrentTime() < 160; };
    while (hasTime() && !IsOpen<BossEventPanel>()) {
        Frame([](Input& input) { input.mouseMovement = {1, 0}; });
    }
    EXPECT_TRUE(IsOpen<BossEventPanel>());
}

TEST_F(BossEvent, ABossWaitsUntilTheMatchHasOpened) {
    auto& opening = Scene().Get<GuideSystem>().LockGuideStep;
    opening.SetLocked(true);
    RunMatchTo(152);
    Wait(2);
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    opening.SetLocked(false);
    Wait(1);
    EXPECT_TRUE(IsOpen<BossEventPanel>());
}

TEST_F(BossEvent, ABossSpeaksBeforeHisWaveThoughTheFightNeverRests) {
    const Fix setsOut = TheMatch().Need<EnemyModel>().GetEnemyGenerateConfigById(2)->time;
    const auto fightUntil = [&](Fix time) {
        OnBuildingHurtArg blow = {TheMatch().Need<BuildingModel>().GetHeadquarter(LocalPlayer)->index};
        while (TheMatch().Need<GameTimer>().CurrentTime() < time && !IsOpen<BossEventPanel>()) {
            Scene().Need<EventBus>().Dispatch<ON_BUILDING_HURT>(blow);
            Frame({}, 1);
        }
    };
    fightUntil(setsOut - 110);
    TheMatch().Need<GameTimer>().SkipToTime(setsOut - 30);
    fightUntil(setsOut - 25);
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    fightUntil(setsOut);
    EXPECT_TRUE(IsOpen<BossEventPanel>());
}

TEST_F(BossEvent, ABossWaitsUntilAnotherPanelCloses) {
    TheMatch().Need<LevelUpModel>().AddExp(100);
    RunMatchTo(152);
    Wait(2);
    ASSERT_TRUE(IsOpen<BossEventPanel>());
    OpenResearch();
    EXPECT_FALSE(IsOpen<BossEventPanel>());
    Tap("later");
    Wait(2);
    EXPECT_TRUE(IsOpen<BossEventPanel>());
}

TEST(BossEventInARoom, ABossAsksAgainIfTheAnswerIsLost) {
    TestRoomScene game(GameMode::Cooperation);
    const auto isAsked = [&] { return game.Scene().Need<PanelSystem>().IsPanelVisible(typeid(BossEventPanel)); };
    const auto answer = [&] {
        game.Play(1);
        game.TapAt(game.Named("offers").Child(1)->Get<RectTransform>()->WorldRect().Center());
        game.Play(0.5);
        game.Tap("agree");
    };
    for (int second = 0; second < 300 && !isAsked(); ++second) game.Play(1);
    ASSERT_TRUE(isAsked());
    answer();
    game.commands.clear();  // The connection breaks before the answer has reached the server.
    game.Play(1);
    EXPECT_FALSE(isAsked());
    game.Play(4);
    ASSERT_TRUE(isAsked());
    answer();
    game.Play(5);
    EXPECT_FALSE(isAsked());
    EXPECT_GE(game.GetMatch().Need<EnemyModel>().GetBossEventId(), 0);
}

}  // namespace boss_event_panel_test
