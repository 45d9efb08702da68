#include "sim/core/consts.h"

#include <gmock/gmock.h>

#include "sim/core/match_setup.h"

namespace consts_test {

TEST(Consts, OnlyTheLocalPlayerWearsTheColourOfATeam) {
    using namespace Consts;
    MatchSetup setup;
    setup.localPlayerId = 7;
    EXPECT_EQ(GetTeamColorByTeamId(2, 0, setup), (Color{0.8f, 0.4f, 0.05f, 1}));
    EXPECT_EQ(GetTeamColorByTeamId(0, 7, setup), TeamColors[0]);
    EXPECT_EQ(GetTeamColorByTeamId(2, 8, setup), (Color{0, 0, 0, 1}));
    EXPECT_EQ(GetTeamSpriteColorByTeamId(3), (Color{80 / 255.0f, 185 / 255.0f, 75 / 255.0f, 1}));
    for (const int noTeam : {-1, 4}) {
        EXPECT_EQ(GetTeamColorByTeamId(noTeam, 0, setup), DefaultTeamColor);
        EXPECT_EQ(GetTeamSpriteColorByTeamId(noTeam), DefaultTeamColor);
    }
}

}  // namespace consts_test
