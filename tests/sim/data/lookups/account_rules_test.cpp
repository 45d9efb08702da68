/*
 * Checks the rules of an account outside a match: clocks and days, tickets, tasks, levels, passes,
 * cards, difficulties and achievements. The functions under test take the time as an argument in
 * seconds, so that each boundary can be hit exactly. Where a rule reads tables, the test first
 * puts a few rows into the Configurator of the fixture, which is new for each test. Days are
 * counted from a time in UTC, an offset to the local clock and, for some, the hour at which a day
 * begins.
 */
#include "sim/data/lookups/account_rules.h"

#include <gmock/gmock.h>

#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/lookups/card_stats.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"

namespace account_rules_test {

struct AccountRules : testing::Test {
    // Parameters are a table of one row, so a call replaces the whole set and values from an
    // earlier call are gone.
    void Set(Parameters changed) { tables.Set<Parameters>({std::move(changed)}); }

    Configurator tables;
};

TEST_F(AccountRules, ABoxUnlocksByTheClock) {
    const TreasureBoxConfig box = {.need_time = 3600};
    // A start of -1 means that unlocking has not begun, so the full time is left however late it
    // is.
    EXPECT_EQ(GetUnlockLeftTime(box, -1, 99'999), 3600);
    EXPECT_EQ(GetUnlockLeftTime(box, 10'000, 11'000), 2600);
    // 4000 s have passed of 3600, and the rest stops at 0 instead of going negative.
    EXPECT_EQ(GetUnlockLeftTime(box, 10'000, 14'000), 0);
    EXPECT_EQ(GetUnlockLeftTime(box, 10'000, 9'000), 3600) << "the clock was set back";

    Parameters parameters;
    parameters.SECONDS_TREASURE_BOX_COST_ONE_DIAMOND = 600;
    // Each begun span of 600 s costs a diamond, so 601 s cost 2, and only 0 s is free.
    const std::pair<int64_t, int> prices[] = {{0, 0}, {1, 1}, {600, 1}, {601, 2}};
    for (const auto& [left, diamonds] : prices) EXPECT_EQ(GetCostDiamondByLeftTime(parameters, left), diamonds) << left;
}

TEST_F(AccountRules, TicketsComeBackInWholeIntervals) {
    Parameters parameters;
    parameters.MAX_TICKET_COUNT = 5;
    parameters.TICKET_UPDATE_INTERVAL = 600;
    // 1900 s hold three whole intervals of 600: 2 tickets become 5 and the stamp moves by 1800,
    // keeping the other 100 s for the next ticket. With 1799 s there are only two. A count at or
    // above the maximum changes neither itself nor its stamp, and a clock set back by 50 s takes
    // the stamp along.
    const struct {
        int count;
        int64_t passed;
        int newCount;
        int64_t stampMoved;
    } cases[] = {{2, 1900, 5, 1800}, {2, 1799, 4, 1200}, {7, 1900, 7, 0}, {5, 1900, 5, 0}, {2, -50, 2, -50}};
    for (const auto& expected : cases) {
        const Tickets tickets = UpdateTicketCount(parameters, {expected.count, 1000}, 1000 + expected.passed);
        EXPECT_EQ(std::pair(tickets.count, tickets.timestamp), std::pair(expected.newCount, 1000 + expected.stampMoved))
            << expected.count << " tickets after " << expected.passed << " s";
    }
}

TEST_F(AccountRules, ADayBeginsWhenTheLocalClockSaysSo) {
    constexpr int EightHours = 28'800, FourHours = 14'400;
    // Four o'clock local time on day 10, written in UTC, which is why the offset is subtracted.
    constexpr int64_t FourInTheMorning = 10 * 86'400 + FourHours - EightHours;
    EXPECT_EQ(DayNumber(FourInTheMorning - 1, EightHours, FourHours), 9);
    EXPECT_EQ(DayNumber(FourInTheMorning, EightHours, FourHours), 10);
    EXPECT_EQ(GetDayDiffBetween(FourInTheMorning, FourInTheMorning - 1, EightHours, FourHours), 1);
    // Without the last argument days begin at midnight, so both moments fall on one day.
    EXPECT_EQ(GetDayDiffBetween(FourInTheMorning, FourInTheMorning - 1, EightHours), 0);
}

TEST_F(AccountRules, ATaskDayOpensWithTheDayThatItIsCountedFrom) {
    constexpr int EightHours = 28'800, FourHours = 14'400;
    constexpr int64_t TenInTheMorning = 10 * 86'400 + 36'000 - EightHours;
    // From ten in the morning to the next midnight it is 14 hours.
    EXPECT_EQ(GetTaskDayOpeningTime(TenInTheMorning, 1, EightHours, 0) - TenInTheMorning, 14 * 3600);
    // The opening must agree with GetDayDiffBetween to the second: one second earlier the
    // difference is still 1.
    const int64_t third = GetTaskDayOpeningTime(TenInTheMorning, 2, EightHours, FourHours);
    EXPECT_EQ(GetDayDiffBetween(third - 1, TenInTheMorning, EightHours, FourHours), 1);
    EXPECT_EQ(GetDayDiffBetween(third, TenInTheMorning, EightHours, FourHours), 2);
}

TEST_F(AccountRules, StrangersAreMatchedInHoursThatMayRunAcrossMidnight) {
    // Both ends belong to the open hours: 79'200 is open, 79'201 is not. A start after the end, as
    // 79'200 to 7200, runs over midnight and is open at 84'600 and 3600. Equal ends mean never
    // open, even at that very second.
    const struct {
        int start, end, time;
        bool isOpen;
    } cases[] = {{72'000, 79'200, 72'000, true},  {72'000, 79'200, 79'200, true}, {72'000, 79'200, 79'201, false},
                 {72'000, 79'200, 71'999, false}, {79'200, 7200, 84'600, true},   {79'200, 7200, 3600, true},
                 {79'200, 7200, 43'200, false},   {3600, 3600, 3600, false}};
    for (const auto& expected : cases) {
        Parameters parameters;
        parameters.BATTLE_MODE_START_TIME_DAILY = expected.start;
        parameters.BATTLE_MODE_END_TIME_DAILY = expected.end;
        const int64_t now = 10 * 86'400 + expected.time;
        // The times in the cases are local, so the offset is taken off to get UTC and handed over
        // for IsMatchOpening to add again.
        EXPECT_EQ(IsMatchOpening(parameters, now - 28'800, 28'800), expected.isOpen) << expected.time;
    }
}

TEST_F(AccountRules, DivisionsAreSettledEverySecondDay) {
    // Settlements lie 172'800 s apart, beginning at 39'600, so the second is at 212'400. At the
    // very moment of one the next is returned.
    const std::pair<int64_t, int64_t> cases[] = {{0, 39'600}, {39'599, 39'600}, {39'600, 212'400}, {86'400, 212'400}};
    for (const auto& [now, next] : cases) EXPECT_EQ(GetNextDivisionSettlement(now), next) << now;
}

TEST_F(AccountRules, EachDayHasTheNextTasks) {
    // Tasks are dealt out in table order: day 0 takes the first two, so day 1 begins at the third.
    // A day without a row has none.
    tables.Set<BeginnerTaskDayConfig>({{.task_count = 2}, {.day = 1, .task_count = 1}});
    tables.Set<BeginnerTaskConfig>({{.id = 0}, {.id = 1}, {.id = 2}});
    const auto task = [](int id) { return testing::Field(&BeginnerTaskConfig::id, id); };
    EXPECT_THAT(GetBeginnerTasksOfDay(tables, 0), testing::ElementsAre(task(0), task(1)));
    EXPECT_THAT(GetBeginnerTasksOfDay(tables, 1), testing::ElementsAre(task(2)));
    EXPECT_THAT(GetBeginnerTasksOfDay(tables, 2), testing::IsEmpty());
}

TEST_F(AccountRules, ExperienceRaisesTheAccountByAsManyLevelsAsItPays) {
    // A row's level_score is the price of reaching that level from the one before. Hence 75 points
    // pay 20 and 50, reach level 2 and leave 5.
    tables.Set<UserLevelConfig>({{.level = 0}, {.level = 1, .level_score = 20}, {.level = 2, .level_score = 50}});
    const auto after = [&](int level, int score, int gained) {
        const UserLevel raised = AddLevelScore(tables, {level, score}, gained);
        return std::pair(raised.level, raised.score);
    };
    EXPECT_EQ(after(0, 15, 4), std::pair(0, 19));
    EXPECT_EQ(after(0, 15, 5), std::pair(1, 0));
    EXPECT_EQ(after(0, 0, 75), std::pair(2, 5));
    EXPECT_EQ(after(2, 5, 1000), std::pair(2, 1005)) << "there is no further level";
}

TEST_F(AccountRules, PassesTakeTurnsAndGrowWithTheScore) {
    // The three rows with -1 form the first pass and stay out of the rotation, in which 4 and 7
    // take turns.
    tables.Set<BattlePassConfig>({{-1, 0, 10}, {-1, 1, 30}, {-1, 2, 60}, {4, 0, 5}, {7, 0, 5}});
    Parameters parameters;
    parameters.BATTLE_PASS_START_TIME = 1000;
    parameters.BATTLE_PASS_LENGTH = 100;
    Set(parameters);
    const BattlePassSeason season = GetBattlePassSeason(tables, 1350);
    // (1350 - 1000) / 100 gives period 3, an odd one, so the second pass, 7, is on until 1000 + 4
    // * 100. Time 1400 already belongs to period 4.
    EXPECT_EQ(std::tuple(season.period, season.passId, season.end), std::tuple(3, 7, 1400));
    EXPECT_EQ(GetBattlePassSeason(tables, 1400).passId, 4);

    // The thresholds 10, 30 and 60 are totals, not steps: 30 points give level 2 without paying
    // the first 10 again.
    const std::pair<int, int> levels[] = {{0, 0}, {9, 0}, {10, 1}, {30, 2}, {1000, 3}};
    for (const auto& [exp, level] : levels)
        EXPECT_EQ(GetBattlePassLevel(GetFirstPassConfig(tables), exp), level) << exp;

    const BattleExpRulesConfig rule = {"kill", 100, 1};
    // 250 / 100 gives 2 points and a bar half full. With false the rule's limit of 1 holds, and
    // the bar shows full.
    EXPECT_EQ(GetBattleExp(rule, 250, true).exp, 2);
    EXPECT_EQ(GetBattleExp(rule, 250, true).fill, 0.5F);
    EXPECT_EQ(GetBattleExp(rule, 250, false).exp, 1);
    EXPECT_EQ(GetBattleExp(rule, 250, false).fill, 1);
}

TEST_F(AccountRules, ACardIsUpgradedAsFarAsItsCopiesAndTheCoinsGo) {
    tables.Set<ItemConfig>({{.id = 5, .detailed_key = "spearman", .type = ItemType::SoldierCard},
                            {.id = 9, .detailed_key = "fields", .type = ItemType::BuildingCard}});
    // The archer stands between the spearman's rows, so a level cannot be found by counting on
    // from the first row.
    tables.Set<FightCardConfig>({{.key = "spearman", .level = 0, .upgrade_need_exp = 10, .upgrade_need_coin = 100},
                                 {.key = "archer", .level = 0},
                                 {.key = "spearman", .level = 1, .upgrade_need_exp = 20, .upgrade_need_coin = 200},
                                 {.key = "spearman", .level = 2, .upgrade_need_exp = 40, .upgrade_need_coin = 400},
                                 {.key = "spearman", .level = 3}});
    // The same prices again, but as lists in one row, where -1 marks the top level. Both kinds of
    // card must therefore give the same results below.
    tables.Set<BuildingCardConfig>(
        {{.key = "fields", .level_exp_list = {10, 20, 40, -1}, .level_coin_list = {100, 200, 400, 0}}});

    for (const int item : {5, 9}) {
        const struct {
            // 35 copies pay 10 and 20 but not 40 more, so two levels for 300 coins. With 100
            // copies the coins decide: 250 - 100 leaves 150, too few for the 200 of the next
            // level.
            int level, exp, coins, levels, coin;
        } cases[] = {{0, 35, 1000, 2, 300}, {0, 100, 250, 1, 100}, {0, 9, 1000, 0, 0}, {3, 99, 9999, 0, 0}};
        for (const auto& expected : cases) {
            const CardItemData card = {.ItemId = item, .Level = expected.level, .Exp = expected.exp};
            const OneKeyUpgrade upgrade = GetOneKeyUpgrade(tables, card, expected.coins);
            EXPECT_EQ(std::pair(upgrade.levels, upgrade.coin), std::pair(expected.levels, expected.coin)) << item;
            EXPECT_EQ(CanUpgrade(tables, card, expected.coins), expected.levels > 0) << item;
        }
        // A level far below zero must be answered like the top one and not reach outside the
        // lists.
        for (const int level : {3, -2'000'000'000})
            EXPECT_EQ(GetUpgradeNeedExpAndCoin(tables, {.ItemId = item, .Level = level}).exp, -1);
    }
    // GetCurrentFightCardConfig falls back to the highest level there is, whereas
    // GetFightCardConfigByLevel wants an exact match.
    EXPECT_EQ(GetCurrentFightCardConfig(tables, "spearman", 7)->level, 3);
    EXPECT_EQ(GetFightCardConfigByLevel(tables, "spearman", 7), nullptr);
}

TEST_F(AccountRules, ACardShowsRoundNumbers) {
    const FightCardConfig card = {.atk_mul = Fix(1.5), .atk_speed_mul = 0, .move_mul = Fix(1.5)};
    // 21 * 1.5 = 31.5 is shown as 32, while the speed keeps one decimal: 2.25 becomes 2.2.
    EXPECT_EQ(GetDamage(card, {.atk_0 = 21}), 32);
    EXPECT_EQ(GetMovingSpeed(card, {.moving_speed = Fix(1.5)}), 2.2);
    // An attack speed of 0 gives a duration of 0 rather than a division by zero.
    EXPECT_EQ(GetAttackDuration(card, SoldierConfig{.atk_before = 1}), Fix(0));
}

TEST_F(AccountRules, AnEndlessDifficultyGrowsBeyondItsLists) {
    DifficultyConfig difficulty;
    difficulty.enemy_hp = {1, Fix(1.2)};
    difficulty.enemy_attack = {Fix(2.4)};
    difficulty.score_mult = {1, 1.5F};
    difficulty.need_stars = {1, 2};
    Parameters parameters;
    parameters.GAME_ENEMY_HP_MULT_PARAM = 0.5F;
    parameters.GAME_ENEMY_ATK_MULT_PARAM = 0.1F;
    parameters.GAME_SCORE_MULT_PARAM = 0.25F;
    Set(parameters);
    for (const bool endless : {false, true}) {
        difficulty.endless = endless;
        tables.Set<DifficultyConfig>({difficulty});
        // The list ends at level 1 with 1.2. Endless play adds 0.5 for each of the three levels
        // beyond, 1.2 + 1.5 = 2.7; otherwise the last entry holds.
        EXPECT_EQ(GetEnemyHpMult(tables, 0, 4), endless ? Fix(2.7) : Fix(1.2));
        EXPECT_EQ(GetEnemyAttackMult(tables, 0, 1), endless ? Fix(2.5) : Fix(2.4)) << "half a point decides";
        EXPECT_EQ(GetScoreMult(tables, 0, 4), endless ? 2.25F : 1.5F);
        EXPECT_EQ(HasDifficultyLevel(tables, 0, 2), endless);
        // Stars do not grow, even when endless: the last entry is used.
        EXPECT_EQ(GetNeedStars(tables, 0, 4), 2);
    }
}

TEST_F(AccountRules, AchievementsCountWhatAMatchRecords) {
    EnvironmentConfig marsh;
    marsh.key = "forest";
    tables.Set<EnvironmentConfig>({marsh});
    Parameters parameters;
    parameters.MAP_GENERATOR_KEYS = {"forest", "crossroad"};
    Set(parameters);
    tables.Set<EnemyConfig>({{.key = "mudling", .enemy_group = "mire"},
                             {.id = 1, .key = "tide"},
                             {.id = 2, .key = "crab", .enemy_group = "mire"}});
    // "forest" is both an environment and a generator key, yet it is listed once.
    EXPECT_THAT(GetAchievementTargetListByKey(tables, "map_clear"), testing::ElementsAre("forest", "crossroad"));
    // Two enemies share the group and it counts once; the tide has no group and adds nothing.
    EXPECT_THAT(GetAchievementTargetListByKey(tables, "enemy_kill"), testing::ElementsAre("mire"));
    EXPECT_THAT(GetAchievementTargetListByKey(tables, "unknown"), testing::IsEmpty());

    tables.Set<AchievementConfig>(
        {{.id = 1, .key = "enemy_kill", .target = "all"}, {.id = 2, .key = "enemy_kill", .target = "mire"}});
    // An exact target wins although the row for "all" stands first; without one, as for "shore",
    // "all" is taken.
    EXPECT_EQ(GetAchievementConfig(tables, "enemy_kill", "mire")->id, 2);
    EXPECT_EQ(GetAchievementConfig(tables, "enemy_kill", "shore")->id, 1);
    EXPECT_EQ(GetAchievementConfig(tables, "map_clear", "forest"), nullptr);
}

}  // namespace account_rules_test
