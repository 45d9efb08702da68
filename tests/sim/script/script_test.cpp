#include "sim/script/script.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "sim/building/small_town.h"
#include "sim/units/enemies/wave_battle.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/soldiers/test_army.h"

namespace script_test {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct ScriptTest : testing::Test {
    Script Of(const std::string& text) {
        WriteFile(folder / "play.txt", text);
        return Script(folder / "play.txt");
    }
    TemporaryFolder folder;
};

TEST_F(ScriptTest, NamesWhatMakesNoSenseWithoutAMatch) {
    const Configurator tables = SmallTownTables().Finish();
    const std::pair<std::string, std::string> cases[] = {
        {"expect buildings hous_0 = 0", "\"hous_0\" is no building"},
        {"expect refused upgrade hous_0", "\"hous_0\" is no building"},
        {"expect stock nope = 0", "\"nope\" is no resource"},
        {"expect production nope = 0", "\"nope\" is no resource"},
        {"expect time > 99999999999999999999999", "is no number"},
        {"expect time > nan", "is no number"},
        {"expect time == 1", "\"==\" is none of"},
        {"expect tiem > 1", "\"tiem\" is none of"},
        {"expect refused biuld house_0", "\"biuld\" is none of"},
        {"wall wall 0 0 0 2000000000", "is no whole number"},
        {"wall house_0 0 0 0 2", "\"house_0\" is no wall"},
        {"expect refused speed 0", "is no whole number"},
        {"train tower", "\"tower\" is no group"},
        {"unlock wall", "\"wall\" is no tower"},
        {"every 5 if stock nope > 0 pause", "\"nope\" is no resource"},
        {"if time > 1", "ends too soon"},
        {"recruit house_0", "\"house_0\" is no group and no tower"},
        {"barricade house_0 5", "\"house_0\" is no wall"},
        {"speed 1.5", "is no whole number"},
        {"build house_0 3", "ends too soon"},
        {"", "ends too soon"},
        {"upgrade house_0 3 4", "\"3 4\" is too much"},
    };
    for (const auto& [line, problem] : cases) {
        EXPECT_THAT(Of("# A game.\n0 start\n\n80 " + line + "\n90 build house_0 3 -4  # Fine.\n").Check(tables),
                    ElementsAre(AllOf(HasSubstr("play.txt:4: "), HasSubstr(problem))))
            << line;
    }
}

TEST_F(ScriptTest, RefusesAFolderAnEmptyFileAndWrongTicks) {
    EXPECT_ANY_THROW(Script{folder.Path()});
    EXPECT_ANY_THROW(Of("\n# 0 start\n"));
    for (const std::string line : {"4 pause", "99999999999 pause", "7x pause", "pause", "7 every 0 pause"})
        EXPECT_THAT([&] { Of("5 start\n" + line); }, ThrowsMessage<std::runtime_error>(HasSubstr("play.txt:2: ")));
}

TEST_F(ScriptTest, TellsWhatFailedAndWhatWasLeft) {
    Script script = Of("0 expect stock wood > 0\n1 expect stock nope = 0\n2 expect time > 5\n8 pause\n9 pause\n");
    SmallTown town;
    for (int tick = 0; tick < 5; ++tick) {
        script.Run(tick, town);
        town.Run(1);
    }
    EXPECT_THAT(script.Failures(),
                ElementsAre(HasSubstr("play.txt:2: "), HasSubstr("play.txt:3: expect time > 5: it is"),
                            HasSubstr("play.txt:4: the match ended before tick 8; lines left: 2")));
}

TEST_F(ScriptTest, RaisesAnArmy) {
    Script script =
        Of("0 train guard\n1 unlock tower\n2 expect refused train archer\n2 promote guard\n2 promote tower\n"
           "3 expect soldiers = 3\n3 expect refused promote tower\n");
    TestArmy army;
    for (int tick = 0; tick < 4; ++tick) {
        script.Run(tick, army);
        army.Run(1);
    }
    EXPECT_THAT(script.Failures(), testing::IsEmpty());
}

TEST_F(ScriptTest, AStandingOrderBearsRefusalsAndTellsOfAMistakeOnce) {
    Script script =
        Of("0 every 3 if owned house_0 < 2 build house_0\n0 every 1 remove farmland_0\n"
           "3 expect owned house_0 = 1\n4 expect owned house_0 = 2\n9 expect owned house_0 = 2\n");
    SmallTown town;
    for (int tick = 0; tick < 10; ++tick) {
        script.Run(tick, town);
        town.Run(1);
    }
    EXPECT_THAT(script.Failures(),
                ElementsAre(HasSubstr("play.txt:2: remove farmland_0: the town has no such building")));
}

TEST_F(ScriptTest, LinesAtTheEndWaitUntilTheMatchIsOver) {
    EXPECT_ANY_THROW(Of("end expect won = 1\n99999 pause\n"));
    Script script = Of("end expect won = 1\n");
    SmallTown town;
    script.Run(script.LastTick(), town);
    EXPECT_FALSE(script.HasSeenTheEnd());
    EXPECT_THAT(script.Failures(), ElementsAre(HasSubstr("the match is not over")));

    town.Need<EventBus>().Ask<SET_GAME_OVER>({.win = true});
    script.Run(1, town);
    EXPECT_TRUE(script.HasSeenTheEnd());
    EXPECT_TRUE(script.AllHeld());
}

TEST_F(ScriptTest, SoldiersRallyWhereTheNextWaveComesAndThenStay) {
    constexpr int FromTheEast = 2;
    Script script = Of("0 train guard\n2 rally 9\n80 expect refused rally 9\n");
    WaveTables tables({StandingWave(100, 2, {FromTheEast})});
    tables.Set<Parameters>({{.MAX_FIGHT_UNIT_COUNT = 1}});
    WaveBattle battle(tables);
    for (int tick = 0; tick <= 80; ++tick) {
        script.Run(tick, battle);
        battle.Run(1);
    }
    EXPECT_THAT(script.Failures(), testing::IsEmpty());
    const auto soldiers = battle.Need<SoldierModel>().GetPlayerSoldierList();
    ASSERT_EQ(soldiers.size(), 2u);
    for (const SoldierDao* soldier : soldiers)
        EXPECT_LT(Vector2d::Distance(soldier->position, battle.Tile({7, 0})), Fix(4));
}

TEST_F(ScriptTest, ALineThatNeverReachesTheGameFails) {
    SmallTown town;
    for (const std::string line : {"wall wall 900 900 905 900", "expect refused upgrade house_0",
                                   "expect refused repair house_0", "expect refused hit house_0 5"}) {
        Script script = Of("0 " + line);
        ASSERT_THAT(script.Check(town.Need<Configurator>()), testing::IsEmpty());
        script.Run(0, town);
        EXPECT_FALSE(script.AllHeld()) << line;
    }
}

}  // namespace script_test
