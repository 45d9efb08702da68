#include <gmock/gmock.h>

#include "sim/core/consts.h"
#include "sim/core/data_util.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/map_custom_args.h"
#include "sim/data/rows/map_rows.h"
#include "sim/match/summary_model.h"
#include "sim/match/test_match.h"
#include "sim/units/entities_model.h"

namespace run_records_test {

TEST(RunRecords, NotesHaveTablesByType) {
    TestMatch match;
    auto& notes = match.Need<DataUtil>();
    notes.SetIntegerByKey("same", 1);
    notes.SetFloatByKey("same", 0.5f);
    notes.SetFixByKey("same", 2);
    notes.SetStringByKey("same", "three");
    notes.SetIntegerByKey("same", 4);
    EXPECT_EQ(*match.Save().GetDocumentByKey("others.json", "data_util"),
              R"({"int_vals_dic_ser":{"keys":["same"],"values":[4]},)"
              R"("float_vals_dic_ser":{"keys":["same"],"values":[0.5]},)"
              R"("fixed_vals_dic_ser":{"keys":["same"],"values":[{"_raw":8589934592}]},)"
              R"("str_vals_dic_ser":{"keys":["same"],"values":["three"]}})");
    EXPECT_EQ(notes.GetStringByKey("same", ""), "three");
    EXPECT_EQ(notes.GetFloatByKey("other", -1), -1);
}

TEST(RunRecords, TheSummaryTellsWhenTheRunWasPlayed) {
    TestMatch match({.typedMapId = 2, .difficulty = 1});
    match.Start();
    const SummaryModelDao before = ReadSummary(match.Save()).value();
    EXPECT_NEAR(double(before.last_play_time_stamp), double(time(nullptr)), 100);
    match.Run(450);
    const SummaryModelDao after = ReadSummary(match.Save()).value();
    EXPECT_EQ(after.typed_map_id, 2);
    EXPECT_EQ(int(after.time_ticks / Consts::GameUpdateDuration) + 1, 3);  // The day as the menu shows it.
}

TEST(RunRecords, EnemiesAreWrittenDownByWhoKeepsThem) {
    struct Enemies : ControllerBasic {
        explicit Enemies(Scope& match) : ControllerBasic(match) {
            ListenEvent<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>([&match](EntitiesSavingDao& save) {
                save.enemy_dao_list = {{.pos = {22, 24}, .health = int(match.Need<GameTimer>().CurrentTime())}};
            });
        }
    };
    TestMatch match;
    match.Add<Enemies>();
    match.Start();
    match.Run(15);
    match.Save();
    match.Run(15);
    const TestMatch resumed({}, match.Save());
    const auto& enemies = resumed.Need<EntitiesModel>().Data().enemy_dao_list;
    ASSERT_EQ(enemies.size(), 1u);
    EXPECT_EQ(enemies[0].health, 3);
}

TEST(RunRecords, OnlyANewMatchFindsAPredefinedTown) {
    MatchSetup setup;
    ReadJson(R"({"MapPredefineData":{"TerrainList":[12,16],"HeadquarterIndices":[{"x":15,"y":15}],"MapWidth":31},
                 "BuildingPredefineData":{"HeadQuarterLevel":1,"BuildingList":[{"Id":3,"Index":{"x":1,"y":2}}]},
                 "LabPredefineData":null,
                 "TimerPredefineData":{"Ticks":{"_raw":171798691840},"RealTicks":55.5},
                 "ResourcePredefineData":{"ResourceCountList":[{"resource_id":1,"count":50}],
                                          "ProductionModifyDic":{"keys":["wood"],"values":[2]}}})",
             setup.predefinedSave);
    EXPECT_EQ(setup.predefinedSave->MapPredefineData->TerrainList[1], TileType::WATER);
    EXPECT_EQ(setup.predefinedSave->BuildingPredefineData->BuildingList[0].Index, (TileIndex{1, 2}));
    EXPECT_EQ(setup.predefinedSave->ResourcePredefineData->ProductionModifyDic.At("wood"), 2);
    EXPECT_FALSE(setup.predefinedSave->LabPredefineData);

    TestMatch match(setup);
    match.Start();
    match.Run(1);
    EXPECT_EQ(match.Need<GameTimer>().CurrentTime(), Fix(40) + Fix::PointOne);
    TestMatch resumed(setup, match.Save());
    EXPECT_FALSE(resumed.Need<MatchSetup>().predefinedSave);
    EXPECT_EQ(resumed.Need<GameTimer>().CurrentTime(), match.Need<GameTimer>().CurrentTime());

    setup.lesson.inLesson = true;
    EXPECT_EQ(TestMatch(setup, match.Save()).Need<GameTimer>().CurrentTime(), Fix(40));
}

TEST(RunRecords, AMapSetsValuesForItself) {
    TestMatch match({.mapId = 1});
    match.app.Need<Configurator>().Set<MapConfig>({{.custom_args = "a|0"}, {.id = 1, .custom_args = "a|1|b|x|c"}});
    EXPECT_EQ(GetMapCustomArgByKey(match, "a"), "1");
    EXPECT_EQ(GetMapCustomArgByKey(match, "b"), "x");
    for (const char* missing : {"c", "x", "d"}) EXPECT_EQ(GetMapCustomArgByKey(match, missing), "");
    EXPECT_EQ(GetMapCustomArgByKey(match, "a", 0.5), 1.0);
    for (const char* noNumber : {"b", "d"}) EXPECT_EQ(GetMapCustomArgByKey(match, noNumber, 0.5), 0.5);
}

}  // namespace run_records_test
