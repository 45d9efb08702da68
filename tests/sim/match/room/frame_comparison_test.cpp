/*
 * Asks two simulated devices to compare their states, first while these are equal and then after
 * one was changed by hand. Heard collects what a match raises, and its Listen has to run after a
 * frame to bring the cues to the handlers. The record of the last comparison is then replayed in a
 * match of its own.
 */
#include "sim/match/room/frame_comparison.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"
#include "sim/match/test_room.h"

namespace frame_comparison_test {

// The handlers hold this, so a Heard must stay where it was built.
struct Heard {
    explicit Heard(Match& match) : match(match) {
        screen.Listen<ON_FRAMES_COMPARED>(listener,
                                          [this](const FramesComparedArg& result) { results.push_back(result); });
        screen.Listen<SHOW_HINT>(listener, [this](const HintArg& hint) { hints.push_back(hint.text); });
    }
    void Listen() { match.Need<Cues>().RaiseOn(screen); }

    Match& match;
    EventBus screen;
    Owner listener;
    std::vector<FramesComparedArg> results;
    std::vector<std::string> hints;
};

TEST(FrameComparison, TellsWhetherTheDevicesAgreeAndGivesARecord) {
    TestRoom room(GameMode::Cooperation, 2, SmallTownTables().Finish());
    for (const int player : {1, 2}) room.Of(player).Start();
    Heard heard(room.Of(1));
    const auto compare = [&] {
        room.Of(1).Need<FrameComparison>().InputDebugTestFrameSync();
        for (int frame = 0; frame < 3; ++frame) room.Run(), heard.Listen();
        return heard.results.back().isSame;
    };
    for (int frame = 0; frame < 20; ++frame) room.Run();
    EXPECT_TRUE(compare());
    // Only player 2's copy changes, and a single point is enough to make the devices disagree.
    room.Of(2).Need<BuildingModel>().GetHeadquarter(Everybody)->health -= 1;
    EXPECT_FALSE(compare());
    EXPECT_THAT(heard.hints, testing::ElementsAre("同步对比结果：一致", "同步对比结果：不一致"));

    // After the last frame of the record, the replay shows a hint and goes on as a match.
    const MatchRecord record = MatchRecord::FromText(heard.results.back().record);
    ASSERT_GT(record.frameCount, 20);
    TestMatch again(record);
    again.Start();
    Heard end(again);
    for (int frame = 0; frame < record.frameCount + 5; ++frame) {
        // The check comes before the run, so step n sees n played frames: with 30 recorded frames,
        // step 29 finds no hint, and steps 30 to 34 find exactly one.
        EXPECT_EQ(std::ranges::count(end.hints, "回放已完成"), frame >= record.frameCount) << frame;
        again.Run(1);
        end.Listen();
    }
}

}  // namespace frame_comparison_test
