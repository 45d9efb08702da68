#include "packer/account_checks.h"

#include <gmock/gmock.h>

#include <functional>

#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"

namespace account_checks_test {

// A soldier with a card of two levels, a box that contains this card, and a pass.
Configurator SoundTables() {
    Configurator tables;
    tables.Set<SoldierGroupConfig>({{.soldier_key_prefix = "spearman"}});
    tables.Set<FightCardConfig>({{.key = "spearman", .upgrade_need_exp = 2}, {.key = "spearman", .level = 1}});
    tables.Set<ItemConfig>({{.id = 1, .detailed_key = "coin"},
                            {.id = 4, .detailed_key = "spearman", .default_item = true, .type = ItemType::SoldierCard},
                            {.id = 5, .detailed_key = "box", .type = ItemType::TreasureBox}});
    tables.Set<TreasureBoxConfig>(
        {{.id = 5, .card_count = 3, .different_card_count = 1, .weight_list = {1}, .key_to_open = -1}});
    tables.Set<HeroConfig>({{.key = "mayor", .card_list = {4}, .default_hero = true}});
    tables.Set<BattlePassConfig>({{-1, 0, 10, {1, 1}, {5, 5}}, {-1, 1, 20, {1, 1}, {5, 5}}});
    tables.Set<DailyStoreConfig>({{}});
    return tables;
}

std::vector<std::string> ProblemsOf(const Configurator& tables) {
    Problems problems;
    CheckAccount(tables, problems);
    return problems.Lines();
}

TEST(AccountChecks, NothingMayLeadNowhere) {
    EXPECT_THAT(ProblemsOf(SoundTables()), testing::IsEmpty());

    const std::pair<std::function<void(Configurator&)>, std::string> cases[] = {
        {[](Configurator& tables) { tables.Set<FightCardConfig>({{.key = "spearman", .upgrade_need_exp = 2}}); },
         "fight_card_config.json, row 0, upgrade_need_exp: is -1 at the last level of spearman"},
        {[](Configurator& tables) { tables.Change<HeroConfig>([](auto& hero) { hero.key = "the_mayor"; }); },
         "hero_config.json, the_mayor, key: a hero's key has no _"},
        {[](Configurator& tables) { tables.Change<TreasureBoxConfig>([](auto& box) { box.card_count = 0; }); },
         "treasure_box_config.json, row 5, card_count: the box may be empty"},
        {[](Configurator& tables) { tables.Change<TreasureBoxConfig>([](auto& box) {
                                        box.weight_list = {0, 5};
                                    }); },
         "different_card_count: does not go with card_count, or with the 0 cards that fit"},
        {[](Configurator& tables) { tables.Set<UserLevelConfig>({{.level = 1}}); },
         "user_level_config.json, row 0, level: is the place of the row"},
        {[](Configurator& tables) { tables.Set<UserLevelConfig>({{.unlock_difficulty = 3}}); },
         "unlock_difficulty: difficulties are unlocked one after the other"},
        {[](Configurator& tables) { tables.Change<BattlePassConfig>([](auto& level) { level.exp = 10; }); },
         "battle_pass_config.json, row 0, exp: should rise through the pass"},
        {[](Configurator& tables) { tables.Change<BattlePassConfig>([](auto& level) { level.count_list[1] = 0; }); },
         "count_list: a reward of 0 is none"},
        {[](Configurator& tables) { tables.Set<AchievementConfig>({{.key = "soldier_use", .target = "archer"}}); },
         "achievement_config.json, row 0, target: soldier_use never counts archer"},
        {[](Configurator& tables) { tables.Set<BeginnerTaskDayConfig>({{.task_count = 2}}); },
         "beginner_task_day_config.json, row 0, task_count: beginner_task_config.json has too few rows"},
        {[](Configurator& tables) { tables.Set<BattleExpRulesConfig>({{.key = "kill"}}); },
         "battle_exp_rules.json, kill, key: no line of the score has this key"},
        {[](Configurator& tables) { tables.Set<DailyStoreConfig>({{.price = 5}}); }, "price: one offer is free"},
        {[](Configurator& tables) {
             tables.Set<CommodityConfig>({{.key = "hero_pack_jester",
                                           .coin_price = 1,
                                           .item_list = {5},
                                           .count_list = {1},
                                           .weight_list = {1}}});
         },
         "commodity_config.json, hero_pack_jester, key: ends in the key of no hero"},
        {[](Configurator& tables) {
             tables.Set<StoryMapConfig>({{.node_offset = {0, 0}}, {.id = 1, .node_offset = {1, 0}}});
         },
         "story_map_config.json, row 1, id: nothing leads here"},
        {[](Configurator& tables) {
             tables.Set<MapConfig>({{.guide = "empty"}});
             tables.Set<StoryMapConfig>({{.node_offset = {0, 0}}});
         },
         "story_map_config.json, row 0, map_id: is the map of a lesson"},
    };
    for (const auto& [change, problem] : cases) {
        Configurator tables = SoundTables();
        change(tables);
        EXPECT_THAT(ProblemsOf(tables), testing::Contains(testing::HasSubstr(problem)));
    }
}

}  // namespace account_checks_test
