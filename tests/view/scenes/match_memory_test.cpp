#include <gtest/gtest.h>
#include <malloc.h>

#include "sim/data/lookups/row_lookups.h"
#include "sim/units/progress/level_up_model.h"
#include "view/test_game.h"

namespace match_memory_test {

int64_t BytesInUse() {
    const auto heap = mallinfo2();
    return int64_t(heap.uordblks + heap.hblkhd);
}

// Each match is left in the middle of its first fight.
TEST(MatchMemory, TenMatchesLeaveItWhereTheSecondDid) {
    if (BytesInUse() == 0) GTEST_SKIP() << "a sanitizer has the heap";
    constexpr int64_t Slack = 64 * 1024;  // The allocator's reserves for each thread are counted as used.
    TestMatchScene game({.demonstration = Script(PackedDataFolder() / "scripts/match.txt")});
    const LocalPlayerInfo player = {.CardList = GetDefaultCards(game.app.Need<Configurator>())};
    const auto beginMatch = [&] {
        game.app.Get<NextDemonstration>().script = game.Scene().Need<DemonstrationScript>();
        game.app.Need<LoadingManager>().SetPreparedMatch({.setup = {.players = {player}, .seed = 3}});
        game.app.Need<Scenes>().Load(MatchSceneName);
        game.Frame();
    };

    beginMatch();
    int64_t afterSecond = 0;
    for (int match = 1; match <= 10; ++match) {
        const auto& progress = game.GetMatch().Need<LevelUpModel>();
        for (int frame = 0; frame < 3000 && progress.GetKillCount() < 3; ++frame) game.Frame({}, 0.2);
        ASSERT_GE(progress.GetKillCount(), 3);
        beginMatch();
        if (match == 2) afterSecond = BytesInUse();
    }
    EXPECT_LE(BytesInUse() - afterSecond, Slack);
}

}  // namespace match_memory_test
