#include <gmock/gmock.h>

#include "engine/ui/ui_fixture.h"
#include "sim/data/rows/account_rows.h"
#include "view/panels/battle_cards/battle_card_play_view_animation.h"
#include "view/panels/end/game_over_content_item.h"
#include "view/panels/end/game_over_opening.h"
#include "view/scenes/view_start.h"

namespace end_animations_test {

using testing::ElementsAre;

struct EndAnimationsTest : UiFixture {
    EndAnimationsTest() : UiFixture(StartView) {}

    Ref<GameOverContentItem> ShowLine() {
        return Show(R"({"name": "line", "Image": {}, "children": [
            {"name": "scores", "CanvasGroup": {}, "children": [{"name": "title", "Label": {}},
                {"name": "score", "Label": {}}, {"name": "multiplier", "Label": {}}]},
            {"name": "result", "Label": {}}, {"name": "bar", "Image": {"fillAmount": 0}}],
            "GameOverContentItemAnimation": {"BgImg": "", "ScaleHolder": "", "ScoreTextHolder": "score",
                "MultiplierTextHolder": "multiplier", "ScoreCanvasGroup": "scores", "ResultText": "result", "Item": "",
                "ProgressImage": "bar", "FlyingIconBornHolder": "bar"},
            "GameOverContentItem": {"TitleText": "title", "ScoreText": "score", "MultiplierText": "multiplier"}})")
            .Get<GameOverContentItem>();
    }
    std::string TextOf(std::string_view name) { return std::string(Named<Label>(name).Text()); }
};

TEST_F(EndAnimationsTest, AScoreIsShownInSpritesOrNumbers) {
    const auto line = ShowLine();
    line->Init("Coins", 7, 1, nullptr, false, "<sprite name=coin>");
    EXPECT_EQ(Named<Label>("score").Parsed().characters.size(), 7u);
    line->ChangeScore(20, 1.5f, false);
    EXPECT_EQ(TextOf("score"), "<sprite name=coin>20");
    EXPECT_EQ(TextOf("multiplier"), "×1.50");
    line->Add(-20, 2, false);
    EXPECT_EQ(TextOf("score"), "");
    EXPECT_EQ(TextOf("multiplier"), "×3.00");
}

TEST_F(EndAnimationsTest, ALineFillsItsBarForEachPoint) {
    int points = 0;
    Owner listener;
    app.Need<Scenes>().Root().GetScope().Need<EventBus>().Listen<ANIM_ADD_BATTLE_EXP>(
        listener, [&](const BattleExpIconArg&) { ++points; });
    const auto line = ShowLine();
    const BattleExpRulesConfig rule = {.ratio = 100, .max = 1};
    line->Init("Kills", 250, 1, &rule, true);
    line->DoShowItemAnimation();
    Wait(1);
    EXPECT_EQ(points, 2);
    EXPECT_FLOAT_EQ(Named<Image>("bar").FillAmount(), 0.5f);

    line->Init("Kills", 250, 1, &rule, false);
    line->DoShowItemAnimation();
    Wait(1);
    EXPECT_EQ(points, 3);
    EXPECT_EQ(Named<Image>("bar").FillAmount(), 1);

    line->Init("Kills", 200, 1, &rule, true);
    line->DoShowItemAnimation();
    Wait(1);
    EXPECT_EQ(points, 5) << "though the next one is not begun";
    EXPECT_EQ(Named<Image>("bar").FillAmount(), 0);

    line->Init("Kills", 2'000'000'000, 1, &rule, true);
    EXPECT_LT(line->DoShowItemAnimation().Length(), 300);
}

TEST_F(EndAnimationsTest, TheResultCountsUpWhileTheLineRunsDry) {
    const auto line = ShowLine();
    line->Init("Sum", 100, 2);
    line->SetResult(7);
    line->SetResultPrefix("+");
    const Tween counting = line->DoShowResultAnimation();
    EXPECT_NEAR(counting.Length(), 1, 0.001);
    std::vector<std::string> shown;
    for (int frame = 0; frame < 120; ++frame) {
        Frame({}, 0.01);
        if (const std::string text = TextOf("result"); shown.empty() || text != shown.back()) shown.push_back(text);
    }
    EXPECT_THAT(shown, ElementsAre("", "+0", "+1", "+2", "+3", "+4", "+5", "+6", "+7"));
    EXPECT_EQ(line->GetBaseScore(), 0);
    EXPECT_NEAR(line->GetMultiplier(), 1, 0.001);
}

TEST_F(EndAnimationsTest, TheOpeningTakesItsTimeAndGoes) {
    Ref<Object> banner = *app.Need<Templates>().Instantiate("game_over_opening_win", canvas->GetObject());
    int calls = 0;
    banner->Get<GameOverOpeningView>()->Init([&] { ++calls; }, "胜利！");
    Wait(3.5);
    EXPECT_EQ(calls, 0);
    Wait(0.2);
    EXPECT_EQ(calls, 1);
    Wait(0.4);
    EXPECT_FALSE(banner);
}

TEST_F(EndAnimationsTest, CardsAreTurnedAndStrike) {
    const auto animation = Show(R"({"CanvasGroup": {}, "children": [{"name": "banner"}, {"name": "words", "Label": {}},
        {"name": "own", "rect": [100, 100]}, {"name": "other", "rect": [100, 100]}, {"name": "ownBack"},
        {"name": "otherBack"}, {"name": "sparks", "CanvasParticles": "ui_burst"}],
        "BattleCardPlayViewAnimation": {"animContainer": "", "canvasGroup": "", "OpeningImg": "banner",
            "OpeningText": "words", "PlayingCard": "own", "OpponentCard": "other", "PlayingEmptyCard": "ownBack",
            "OpponentEmptyCard": "otherBack", "HitPs": "sparks", "CounterPs": "sparks", "BannedPs": "sparks"}})")
                               .Get<BattleCardPlayViewAnimation>();
    RectTransform &own = Named<RectTransform>("own"), &other = Named<RectTransform>("other");
    const auto length = [&](Ref<RectTransform> target, Ref<RectTransform> counter) {
        return animation->PlayCardEffectAnimation(own, target, Named<Label>("words"), counter).Length();
    };
    EXPECT_NEAR(animation->PlayCardBornAnimation().Length(), 2.3, 0.001);
    EXPECT_NEAR(length({}, {}), 0.8, 0.001);
    EXPECT_NEAR(length(other, {}), 1.25, 0.001);
    EXPECT_NEAR(length({}, other), 1.2, 0.001);
    Wait(3);
    EXPECT_EQ(own.GetObject().LocalScale(), (Vector3{1, 1, 1}));
}

}  // namespace end_animations_test
