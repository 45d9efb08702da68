#include "packer/buff_checks.h"

#include <gmock/gmock.h>

#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/unit_rows.h"

namespace buff_checks_test {

TEST(CheckBuffs, WantsTheFieldsOfEachKind) {
    const struct {
        const char *key, *param, *problem;
    } cases[] = {
        {"production_rate", "wood, 0.15", nullptr},
        {"weather_production_rate", "rain,wood,-0.3", nullptr},
        {"new_weapon_when_hit", "all,0,+2,1.5", nullptr},
        {"add_fight_unit", "", nullptr},
        {"atk_by_unit_count", "all,0,0.6,0.06", nullptr},
        {"production_rate", "wod,0.15", R"("wod" is not a resource)"},
        {"atk_rate", "all,8%", R"("8%" is not a number)"},
        {"atk_rate", "all,nan", R"("nan" is not a number)"},
        {"atk_rate", "all,1e30", R"("1e30" is not a number)"},
        {"atk_rate", "all,0,15", "atk_rate takes a unit or a tag, a number"},
        {"enemy_atk", "", "enemy_atk takes a number"},
        {"add_fight_unit", "all", "add_fight_unit takes nothing"},
        {"atk_value", "all,1.5", R"("1.5" is not a whole number)"},
        {"weather_enemy_speed_rate", "hail,1", R"("hail" is not a kind of weather)"},
        {"add_free_building", "hut,1", R"("hut" is not a building)"},
        {"rm_building_production_buff", "14", R"("14" is not the number of a building type)"},
        {"new_weapon_every_n_atk", "all,1,3", R"("1" is not the id of a weapon)"},
        {"atk_by_unit_count", "all,0.1,0.6,0.06", "atk_by_unit_count grows from 0 on, not from 0.1"},
        {"add_buff_every_wave", "unit,5", R"("5" is not the id of a buff for units)"},
    };
    Configurator tables;
    tables.Set<ResourceConfig>({{.key = "wood"}});
    tables.Set<WeaponConfig>({{.key = "arrow"}});
    tables.Set<WeathersConfig>({{.weathers = {{.key = "rain"}}}});
    for (const auto& [key, param, problem] : cases) {
        GameBuffConfig buff = {.buff_key = key, .param = param};
        buff.OnAfterDeserialize();
        tables.Set<GameBuffConfig>({buff});
        Problems problems;
        CheckBuffs(tables, problems);
        std::vector<std::string> expected;
        if (problem) expected.push_back(std::string("game_buff_config.json, row 0, param: ") + problem);
        EXPECT_EQ(problems.Lines(), expected) << key << " " << param;
    }
}

}  // namespace buff_checks_test
