#include "sim/match/match.h"

#include <gtest/gtest.h>

#include "sim/core/commands.h"
#include "sim/core/game_timer.h"
#include "sim/match/local_server.h"

namespace {

// Adds up what it is told to repair.
class Repairs : public ControllerBasic {
public:
    explicit Repairs(Scope& match) : ControllerBasic(match) {
        match.Need<Commands>().Handle<RepairBuildingList>([this](const RepairBuildingList& command) {
            for (TileIndex tile : command.indexList) sum += tile.x;
        });
    }
    void AddToHash(StateHash& hash) const override { hash.Shared(sum); }
    int sum = 0;
};

TEST(Match, HandlesACommandInTheNextTick) {
    Scope app;
    LocalServer server;
    Match match(app, MatchSetup(), server);
    const auto& repairs = match.Add<Repairs>();
    match.Start();
    EXPECT_TRUE(match.Need<Commands>().Send(RepairBuildingList{.indexList = {{3, 1}, {4, 1}}}));
    EXPECT_EQ(repairs.sum, 0);
    match.Update(0.1);
    EXPECT_EQ(repairs.sum, 7);
    EXPECT_EQ(match.Need<GameTimer>().CurrentTime(), Fix::PointOne);
}

}  // namespace
