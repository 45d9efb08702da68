#include "sim/match/match_end.h"

#include <gmock/gmock.h>

#include "sim/core/cues.h"
#include "sim/match/test_match.h"

namespace match_end_test {

using testing::ElementsAre;
using testing::IsEmpty;

struct Endings : Owner {
    explicit Endings(Match& match) : match(match) {
        match.Need<EventBus>().Listen<ON_GAME_OVER>(*this, [this](const GameOverArg& end) { told.push_back(end.win); });
    }
    void End(bool win) {
        GameOverArg end = {win};
        match.Need<EventBus>().Dispatch<SET_GAME_OVER>(end);
    }
    Match& match;
    std::vector<bool> told;
};

TEST(MatchEnd, ComesOnce) {
    TestMatch match;
    Endings endings(match);
    endings.End(true);
    endings.End(false);
    EXPECT_THAT(endings.told, ElementsAre(true));
    EXPECT_TRUE(match.Need<MatchEnd>().IsGameWin());
}

TEST(MatchEnd, IsLeftToTheLesson) {
    TestMatch match({.lesson = {.inLesson = true}});
    Endings endings(match);
    EventBus lesson;
    std::vector<bool> heard;
    lesson.Listen<SET_GAME_OVER>(endings, [&](const GameOverArg& end) { heard.push_back(end.win); });
    endings.End(false);
    endings.End(true);
    match.Run(1);
    match.Need<Cues>().RaiseOn(lesson);
    EXPECT_THAT(endings.told, IsEmpty());
    EXPECT_THAT(heard, ElementsAre(false, true));
}

}  // namespace match_end_test
