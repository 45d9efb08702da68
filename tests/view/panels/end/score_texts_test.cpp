#include "view/panels/end/score_texts.h"

#include <gtest/gtest.h>

#include "engine/ui/ui_fixture.h"
#include "view/scenes/view_start.h"

namespace score_texts_test {

struct ScoreTextsTest : UiFixture {
    ScoreTextsTest() : UiFixture(StartView) {}
};

TEST_F(ScoreTextsTest, ALineNamesWhatWasCounted) {
    const struct {
        ScoreUnit line;
        std::string text;
    } lines[] = {
        {{"kill", 512}, "Enemies sent back: 512"},          {{"map", 0.4567f}, "Land explored: 45.7%"},
        {{"time", 1302.44f}, "Time held out: 1302.4 s"},    {{"contribute", -1}, "Contribution, place 2: "},
        {{"selection_1", -1}, "Bosses use their skills: "},
    };
    for (const auto& [line, text] : lines) EXPECT_EQ(DescribeScore(app, line, 2), text);
    EXPECT_EQ(DescribeScore(app, {"contribute", -1}, std::nullopt), "Contribution: ");
}

TEST_F(ScoreTextsTest, AFactorThatChangesNothingIsLeftOut) {
    EXPECT_FALSE(IsScoreShown({"win", -1, 0, 1.0005f}));
    EXPECT_TRUE(IsScoreShown({"win", -1, 0, 1.5f}));
    EXPECT_TRUE(IsScoreShown({"kill", 0, 0, 1}));
}

}  // namespace score_texts_test
