#include "sim/data/lookups/score_lookups.h"

#include <gmock/gmock.h>

#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/map_rows.h"

namespace score_lookups_test {

TEST(ScoreLookups, FindTheDivisionOfAScore) {
    Configurator tables;
    tables.Set<BattleDivisionConfig>({{0, 3, 10}, {1, 2, 20}});
    const struct {
        int score, division, subDivision, star, maxStar;
    } cases[] = {{0, 0, 0, 0, 10}, {25, 0, 2, 5, 10}, {30, 1, 0, 0, 20}, {75, 1, 1, 25, 20}, {-1, 0, 0, 0, 10}};
    for (const auto& expected : cases) {
        const BattleDivisionInfo info = GetBattleDivisionInfoByScore(tables, expected.score);
        EXPECT_EQ(std::tuple(info.Division, info.SubDivision, info.Star, info.MaxStar),
                  std::tuple(expected.division, expected.subDivision, expected.star, expected.maxStar))
            << expected.score;
    }
}

TEST(ScoreLookups, FindTheRankingsDivisionOfAScore) {
    Configurator tables;
    tables.Set<DivisionConfig>({{0, 0, {0, 30}}, {1, 100, {100, 150, 200}}});
    const struct {
        int score, division, subDivision;
    } cases[] = {{-5, 1, 0}, {0, 1, 0}, {30, 1, 1}, {99, 1, 1}, {100, 2, 0}, {500, 2, 2}};
    for (const auto& expected : cases) {
        const DivisionPlace place = GetDivisionByScore(tables, expected.score);
        EXPECT_EQ(std::pair(place.division, place.subDivision), std::pair(expected.division, expected.subDivision))
            << expected.score;
    }
    EXPECT_EQ(GetAddingScore({10, 20, 30, 40, 50, 60}, 6), 60);
    EXPECT_EQ(GetAddingScore({10, 20, 30, 40, 50, 60}, 7), 0);
}

TEST(ScoreLookups, FindRewardsByTheirSteps) {
    Configurator tables;
    tables.Set<EndlessRewardConfig>({{.score = 0}, {.score = 100}, {.score = 200}});
    EXPECT_EQ(GetEndlessRewardConfigByScore(tables, 150)->score, 100);
    EXPECT_EQ(GetEndlessRewardConfigByScore(tables, 200)->score, 200);
    EXPECT_EQ(GetEndlessRewardConfigByScore(tables, -1), nullptr);

    EXPECT_EQ(GetExploreBoxConfigByCount(tables, 0), nullptr);
    tables.Set<ExploreBoxConfig>({{.count = 0}, {.count = 1}, {.count = 2}});
    EXPECT_EQ(GetExploreBoxConfigByCount(tables, 7)->count, 2);
    EXPECT_EQ(GetExploreBoxConfigByCount(tables, -2)->count, 0);
}

TEST(ScoreLookups, DrawLeaderBuffsThatFitTheEnvironmentAndTheDifficulty) {
    Configurator tables;
    EnvironmentConfig marsh;
    marsh.key = "marsh";
    tables.Set<EnvironmentConfig>({marsh});
    std::vector<LeaderBuffConfig> buffs(4);
    for (int id = 0; id < 4; ++id) buffs[size_t(id)].id = id;
    buffs[0].environment = "";
    buffs[1].environment = "marsh";
    buffs[2].environment = "desert";
    buffs[3].difficulty = 2;
    tables.Set(buffs);
    Parameters parameters;
    parameters.RANDOM_BUFF_COUNT = 3;
    tables.Set<Parameters>({parameters});

    const auto random = [] { return 0; };
    EXPECT_THAT(RandomLeaderBuffList(tables, 0, random), testing::ElementsAre(0, 1, 3));
    EXPECT_THAT(RandomLeaderBuffList(tables, 0, random, 1), testing::ElementsAre(0, 1));
}

TEST(RowLookups, TellTheFirstPassFromEachSeasons) {
    Configurator tables;
    tables.Set<BattlePassConfig>({{-1, 0}, {1, 1}, {2, 2}, {-2, 3}, {1, 4}});
    const auto level = [](int number) { return testing::Field(&BattlePassConfig::level, number); };
    EXPECT_THAT(GetFirstPassConfig(tables), testing::ElementsAre(level(0), level(3)));
    EXPECT_THAT(GetBattlePassConfig(tables, 1), testing::ElementsAre(level(1), level(4)));
    EXPECT_THAT(GetBattlePassConfig(tables, 2), testing::ElementsAre(level(2))) << "a new season has its own";
    EXPECT_THAT(GetBattlePassConfig(tables, -1), testing::IsEmpty());
}

}  // namespace score_lookups_test
