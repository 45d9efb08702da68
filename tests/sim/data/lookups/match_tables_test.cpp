#include "sim/data/lookups/match_tables.h"

#include <gmock/gmock.h>

#include "sim/data/tables/all_rows.h"

namespace match_tables_test {

template <typename Row, typename Function>
Row Make(Function&& fill) {
    Row row;
    fill(row);
    if constexpr (requires { row.OnAfterDeserialize(); }) row.OnAfterDeserialize();
    return row;
}

// A spearman with a card, an archer without one, and a farm with a card.
struct MatchTablesTest : testing::Test {
    MatchTablesTest() {
        Configurator& tables = app.Get<Configurator>();
        tables.Set<ItemConfig>({Make<ItemConfig>([](auto& item) {
                                    item.type = ItemType::SoldierCard;
                                    item.detailed_key = "spearman";
                                }),
                                Make<ItemConfig>([](auto& item) {
                                    item.id = 40;
                                    item.type = ItemType::BuildingCard;
                                    item.detailed_key = "fields";
                                })});
        tables.Set<FightCardConfig>(
            {Make<FightCardConfig>([](auto& card) { card.key = "spearman"; }), Make<FightCardConfig>([](auto& card) {
                 card.key = "spearman";
                 card.level = 1;
                 card.health_mul = Fix(1.5);
                 card.atk_mul = Fix(1.1);
                 card.group_add = 1;
             })});
        tables.Set<BuildingCardConfig>({Make<BuildingCardConfig>([](auto& card) {
            card.key = "fields";
            card.building_list = {"farmland_0"};
            card.pro_buff_list = {1, Fix(1.1)};
            card.res_mines_buff_list = {1, Fix(0.9)};
            card.buff_ratio_list = {1, Fix(1.05)};
        })});
        const auto weapon = [](const char* key) {
            return Make<WeaponConfig>([&](auto& row) {
                row.key = key;
                row.atk_0 = 10;
            });
        };
        tables.Set<WeaponConfig>({weapon("spear"), weapon("arrow")});
        tables.Set<SoldierConfig>({Make<SoldierConfig>([](auto& soldier) {
                                       soldier.key = "spearman_lv2";
                                       soldier.health = 101;
                                       soldier.weapon_id = 0;
                                   }),
                                   Make<SoldierConfig>([](auto& soldier) {
                                       soldier.key = "archer_lv1";
                                       soldier.health = 50;
                                       soldier.weapon_id = 1;
                                   })});
        tables.Set<SoldierGroupConfig>({Make<SoldierGroupConfig>([](auto& group) {
            group.soldier_key_prefix = "spearman";
            group.soldier_count_list = {3, 4};
        })});
        tables.Set<GameBuffConfig>({Make<GameBuffConfig>([](auto& buff) {
            buff.buff_key = "atk_rate";
            buff.param = "all,0.1";
        })});
        tables.Set<BuildingConfig>({Make<BuildingConfig>([](auto& farm) {
            farm.key = "farmland_0";
            farm.health_max = 90;
            farm.res_config.resource_modification_list = {{"wood", -5}, {"population", 3}};
            farm.res_config.repair_resource_list = {{"wood", -5}};
            farm.production_config.resource_production_list = {{"food", 6}, {"wood", -2}};
            farm.property_config.game_buffs = {0};
        })});
        tables.Set<DifficultyConfig>(
            {Make<DifficultyConfig>([](auto&) {}),
             Make<DifficultyConfig>([](auto& difficulty) { difficulty.building_hp_mult = Fix(1.2); })});

        setup.players = {{.PlayerId = 7, .CardList = {{0, 5}, {40, 1}}}, {.PlayerId = 8, .highestDifficulty = 1}};
        setup.localPlayerId = 8;
    }

    Scope app;
    MatchSetup setup;
};

TEST_F(MatchTablesTest, ScaleRowsByThePlayersCards) {
    app.Lend(setup);
    const MatchTables tables(app);
    const Configurator& own = tables.Of(7);
    EXPECT_EQ(own.Get<SoldierConfig>().Find("spearman_lv2")->health, 152) << "a card beyond its rows takes the last";
    EXPECT_EQ(own.Get<WeaponConfig>().At(0)->atk_0, 11);
    EXPECT_THAT(own.Get<SoldierGroupConfig>().Find("spearman")->soldier_count_list, testing::ElementsAre(4, 5));
    EXPECT_EQ(own.Get<SoldierConfig>().Find("archer_lv1")->health, 50);
    EXPECT_EQ(own.Get<WeaponConfig>().At(1)->atk_0, 10);

    const BuildingConfig& farm = *own.Get<BuildingConfig>().Find("farmland_0");
    EXPECT_THAT(farm.production_config.production_add_list, testing::ElementsAre(ResourceKeyPair{"food", 7}));
    EXPECT_THAT(farm.production_config.production_mines_list, testing::ElementsAre(ResourceKeyPair{"wood", -2}));
    EXPECT_THAT(farm.res_config.resource_minus_list, testing::ElementsAre(ResourceKeyPair{"wood", -5}));
    EXPECT_THAT(farm.res_config.repair_resource_list, testing::ElementsAre(ResourceKeyPair{"wood", -4}));
    EXPECT_EQ(Fix::Parse(own.Get<GameBuffConfig>().At(0)->parameters[1]), Fix(0.105));
}

TEST_F(MatchTablesTest, ACardSpeedsUpItsLabAlsoBeyondItsLastLevel) {
    auto& shared = app.Get<Configurator>();
    shared.Set<LabConfig>({{.key = "farmland_0", .speed = 3}});
    shared.Change<BuildingCardConfig>([](auto& card) { card.exp_buff_list = {1, Fix(1.2), Fix(1.5)}; });
    app.Lend(setup);
    for (const auto& [level, speed] : {std::pair(0, 3), {1, 4}, {2, 5}, {9, 5}}) {
        setup.players[0].CardList = {{40, level}};
        EXPECT_EQ(MatchTables(app).Of(7).Get<LabConfig>().Find("farmland_0")->speed, speed) << level;
    }
}

TEST_F(MatchTablesTest, AreTheSameOnEveryDeviceAndLeaveTheSharedOnesAlone) {
    app.Lend(setup);
    const MatchTables here(app);
    Scope otherApp(&app);
    MatchSetup otherSetup = setup;
    otherSetup.localPlayerId = 7;
    otherApp.Lend(otherSetup);
    const MatchTables there(otherApp);

    const auto health = [](const Configurator& tables) { return tables.Get<BuildingConfig>().At(0)->health_max; };
    for (int64_t player : {7, 8}) EXPECT_EQ(health(here.Of(player)), health(there.Of(player)));
    EXPECT_EQ(health(here.Of(LocalPlayer)), 108) << "the local player's";
    EXPECT_EQ(health(there.Of(LocalPlayer)), 90);
    EXPECT_EQ(health(app.Get<Configurator>()), 90);
    EXPECT_THROW(here.Of(9), AbsentError);
}

}  // namespace match_tables_test
