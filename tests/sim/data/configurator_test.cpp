/*
 * Checks how configuration tables are read, joined and searched, from the digests of a file up to
 * the lookups built on its rows. Configurator loads a file of named tables, fills the typed rows
 * and joins buildings with their companion tables. A load that throws leaves the earlier tables in
 * place. The tests run on the packed Common.json, on damaged copies of it and on small tables made
 * by hand.
 */
#include "sim/data/configurator.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <fstream>

#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "sim/data/buff_rows.h"
#include "sim/data/config_file.h"
#include "support/expected_log.h"

namespace configurator_test {

const std::filesystem::path Tables = PackedDataFolder() / "Common.json";

ResourceConfig Resource(int id, const char* key) {
    ResourceConfig resource;
    resource.id = id;
    resource.key = key;
    return resource;
}

TEST(Table, FindsRowsByPlaceAndKeyAndMissesSoftly) {
    const ExpectedLog log("wood stands twice");
    // The ids equal the places of the rows, while "wood" is there twice, which is what brings the
    // expected log line.
    const Table<ResourceConfig> table({Resource(0, "wood"), Resource(1, "iron"), Resource(2, "wood")});
    EXPECT_EQ(table.At(1), table.Find("iron"));
    EXPECT_EQ(table.At(-1), nullptr);
    EXPECT_EQ(table.At(3), nullptr);
    EXPECT_EQ(table.Find("gold"), nullptr);

    EXPECT_EQ(table.Find("wood")->id, 0) << "of two rows with one key the first counts";
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("resource_config")));
}

TEST(Configurator, JoinsABuildingWithItsCompanions) {
    Configurator tables;
    EXPECT_EQ(tables.Get<BuildingConfig>().Find("house_0"), nullptr) << "nothing is read yet";
    tables.Load(Tables);
    const BuildingConfig* house = tables.Get<BuildingConfig>().Find("house_0");
    ASSERT_TRUE(house);
    // A building's next is the place of a row, not a key, so it goes through At.
    EXPECT_EQ(tables.Get<BuildingConfig>().At(house->next)->key, "house_1");
    EXPECT_EQ(house->res_config.resource_add_list.at(0).key, "population");
    EXPECT_EQ(house->res_config.resource_minus_list.at(0).key, "wood");
    // Used resources are stored with negative counts, so adding them to a total takes them away.
    EXPECT_LT(house->production_config.production_mines_list.at(0).count, 0);
    EXPECT_EQ(house->RealWidth(), house->width);
}

TEST(Configurator, KeepsItsTablesWhenAFileIsDamaged) {
    Configurator tables;
    tables.Load(Tables);
    const TemporaryFolder folder;
    const auto load = [&](auto damage) {
        ConfigFile file = ReadConfigFile(Tables);
        damage(file);
        const auto path = folder / "damaged.json";
        WriteConfigFile(path, file);
        tables.Load(path, PackedDataFolder());
    };
    const auto replace = [](std::string_view table, std::string content) {
        // The closure runs after replace has returned, so it copies content; table may remain a
        // view because the callers pass literals. Find returns a pointer to const, but the file it
        // is applied to is a mutable local of load.
        return [=](ConfigFile& file) { const_cast<ConfigUnit*>(file.Find(table))->content = content; };
    };
    EXPECT_THROW(tables.Load("nowhere.json"), std::exception);
    // The only row stands at place 0 but has id 3.
    EXPECT_THROW(load(replace("weapons_config", R"({"content":[{"id":3}]})")), std::exception) << "an id out of place";
    EXPECT_THROW(load(replace("building_resource_config", R"({"content":[]})")), std::exception) << "no companions";
    // Three loads have failed by now, and the house from the first one must still be found.
    EXPECT_TRUE(tables.Get<BuildingConfig>().Find("house_0"));

    // An undamaged copy takes the same way through load, which shows that the throws above come
    // from the damage and not from the copying.
    EXPECT_NO_THROW(load([](ConfigFile&) {}));
}

TEST(ConfigFile, IsReadOnlyWhenEveryDigestFits) {
    const TemporaryFolder folder;
    const auto path = folder / "units.json";
    WriteConfigFile(path, {{{"some_table", "", "{}"}}});
    const std::string hash = ReadConfigFile(path).config_list.at(0).hash;

    const auto writePlain = [&](const std::string& content) {
        std::ofstream(path) << fmt::format(
            R"({{"config_list":[{{"config_key":"some_table","hash":"{}","content":"{}"}}]}})", hash, content);
    };
    writePlain("{}");
    EXPECT_EQ(ReadConfigFile(path).config_list.at(0).content, "{}") << "a plain file is read like an enciphered one";
    // One space more and the content no longer fits the hash taken from "{}".
    writePlain("{ }");
    EXPECT_THROW(ReadConfigFile(path), std::exception);
}

TEST(GameBuffConfig, TakesItsParametersApart) {
    GameBuffConfig buff;
    buff.buff_key = "atk_sp_by_all_unit_count";
    buff.param = "1,,2";
    buff.OnAfterDeserialize();
    EXPECT_EQ(buff.type, GameBuffType::ATK_SPEED_BY_ALL_UNIT_COUNT);
    // The empty middle part is kept, so later parameters do not move to another place.
    EXPECT_THAT(buff.parameters, testing::ElementsAre("1", "", "2"));

    // Their numbers are part of what peers exchange.
    EXPECT_EQ(int(GameBuffTypeByKey("add_soldier_count")), 35);
    EXPECT_EQ(int(GameBuffTypeByKey("weather_production_rate")), 84);
    EXPECT_EQ(int(GameBuffTypeByKey("add_fight_unit")), 104);
    EXPECT_EQ(GameBuffTypeByKey("atk"), GameBuffType::NONE);
}

TEST(Parameters, ReachTheHighestEconomyLevelThatIsNotAboveTheMeasure) {
    Parameters parameters;
    parameters.ECONOMY_SYS_LEVELS = {10, 20, 30};
    parameters.ECONOMY_SYS_BUFF = {101, 102, 103};
    // The level is an index into both lists: 25 reaches 10 and 20 but not 30, hence index 1 and
    // buff 102. Below the first threshold the level is 0 too, and only buff -1 tells that nothing
    // was reached.
    const struct { int measure, level, buff; } cases[] = {{5, 0, -1}, {10, 0, 101}, {25, 1, 102}, {100, 2, 103}};
    for (const auto& [measure, level, buff] : cases) {
        const EconomyLevel reached = GetGameEconomySystemBuff(parameters, measure);
        EXPECT_EQ(reached.level, level) << measure;
        EXPECT_EQ(reached.buff, buff) << measure;
    }
}

}  // namespace configurator_test
