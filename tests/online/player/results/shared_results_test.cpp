#include <gmock/gmock.h>

#include "online/player/results/match_records.h"
#include "server/backend/match_score.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/match/scripted_room.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_choices.h"

namespace shared_results_test {

// Each player's scores, and the damage records.
std::vector<std::string> Results(ScriptedRoom& room, int device, const Configurator& tables) {
    const GameEndMessage told = CollectGameEndMessage(MatchView(room.Of(device)), 3);
    std::vector<std::string> results;
    for (int player = 1; player <= room.PlayerCount(); ++player)
        results.push_back(fmt::format("{}: {}", player, WriteJson(ScoreMatch(tables, told, player))));
    std::vector<int64_t> team(size_t(room.PlayerCount()));
    std::iota(team.begin(), team.end(), 1);
    results.push_back(WriteJson(ComparePlayers(tables, told, team)));
    results.push_back(WriteJson(room.Of(device).Need<MatchEnd>().DamageRecords()));
    return results;
}

// Returns each wave's estimated number of enemies: first without a boss event, then with each possible one.
std::vector<int> AttackSizes(Match& match) {
    std::vector<int> sizes;
    for (const EnemyGenerateConfig& wave : match.Need<EnemyModel>().GetEnemyGenerateConfigList()) {
        for (int offer = -1; offer < std::ssize(wave.boss_events); ++offer)
            sizes.push_back(match.Need<WaveChoices>().EstimateEnemyCount(wave, offer));
    }
    return sizes;
}

TEST(SharedResults, AreTheSameForWhoeverHasLeftAndComeBack) {
    const Configurator tables = HurriedTables();
    ScriptedRoom room(tables, GameMode::Cooperation, {"match", "match", "careless"});
    const auto expectOneResult = [&] {
        for (int device = 2; device <= 3; ++device) {
            SCOPED_TRACE(fmt::format("device {} at {}", device, room.tick));
            EXPECT_EQ(Results(room, device, tables), Results(room, 1, tables));
            EXPECT_EQ(AttackSizes(room.Of(device)), AttackSizes(room.Of(1)));
        }
    };
    while (room.tick < 700) room.Play();
    expectOneResult();
    room.SetConnected(2, false);
    for (int frame = 0; frame < 100; ++frame) room.Run();
    room.Rejoin(2).Start();
    ASSERT_TRUE(room.CatchUp(2));
    expectOneResult();

    while (!room.IsOver(1) && room.tick < 4000) room.Play();
    ASSERT_TRUE(room.IsOver(1));
    expectOneResult();
    const std::vector<std::string> atTheEnd = Results(room, 1, tables);
    for (int frame = 0; frame < 50; ++frame) room.Play();
    EXPECT_EQ(Results(room, 2, tables), atTheEnd) << "his device comes to the page later";
}

}  // namespace shared_results_test
