#include "sim/data/tables/parameters.h"

#include <gmock/gmock.h>

#include "support/expected_log.h"

namespace parameters_test {

using testing::ElementsAre;

// Parses a table of all parameters, in which `key` has this text. A null text leaves `key` out.
Parameters ParseWith(const std::string& key, const char* text) {
    std::vector<ParamContent> rows = ToParamRows({});
    std::erase_if(rows, [&](const ParamContent& row) { return row.key == key; });
    if (text) rows.push_back({key, text});
    return ParseParameters(Table(std::move(rows)));
}

TEST(Parameters, AreParsedByTheirTypes) {
    EXPECT_EQ(ParseWith("BURN_DAMAGE", " +12 ").BURN_DAMAGE, 12);
    EXPECT_EQ(ParseWith("BATTLE_PASS_START_TIME", "-9007199254740993").BATTLE_PASS_START_TIME, -9007199254740993);
    EXPECT_EQ(ParseWith("GAME_SCORE_MULT_PARAM", "1,250.5").GAME_SCORE_MULT_PARAM, 1250.5f);
    EXPECT_EQ(ParseWith("BURT_TIME", "1.5e-1").BURT_TIME, Fix(0.15));
    EXPECT_EQ(ParseWith("TREE_REPLACEMENT_CONFIG", "2x2x3|3x2x2").TREE_REPLACEMENT_CONFIG, "2x2x3|3x2x2");
    EXPECT_THAT(ParseWith("GAME_MAP_REROLL_COST", "3|5|8").GAME_MAP_REROLL_COST, ElementsAre(3, 5, 8));
    EXPECT_THAT(ParseWith("MAP_GENERATOR_KEYS", "a||b").MAP_GENERATOR_KEYS, ElementsAre("a", "", "b"));
    EXPECT_THAT(ParseWith("WEAK_GUIDE_GAMES", "").WEAK_GUIDE_GAMES, ElementsAre());
    EXPECT_THAT(ParseWith("ECONOMY_SYS_LEVELS", "10|x|30").ECONOMY_SYS_LEVELS, ElementsAre(10, 30));
}

TEST(Parameters, ThatAreMissingOrMalformedAreLoggedAndZero) {
    const struct {
        std::string key;
        const char* text;
        std::string type, left;
    } cases[] = {
        {"BOOM_WEAPON_ID", "1.5", "An [Integer]", "0"},
        {"BOOM_WEAPON_ID", "0x10", "An [Integer]", "0"},
        {"BOOM_WEAPON_ID", "3000000000", "An [Integer]", "0"},
        {"BATTLE_PASS_START_TIME", "5s", "An [Integer]", "0"},
        {"GAME_SCORE_MULT_PARAM", nullptr, "A [Float]", "0"},
        {"BURT_TIME", "nan", "A [Double]", "0"},
        {"ENDLESS_ENEMY_ATTACK_MUL", "1|2|x|4", "A [FixArray]", "1|2"},
        {"GAME_MAP_REROLL_COST", "1|x|4", "An [Integer]", "1"},
        {"QUESTIONNAIRE_URL_0", nullptr, "", ""},
        {"MAP_GENERATOR_KEYS", nullptr, "", ""},
    };
    for (const auto& [key, text, type, left] : cases) {
        std::vector<testing::Matcher<std::string>> lines;
        if (!text) lines.push_back(testing::EndsWith("no parameter found for key:[<b>" + key + "</b>]"));
        if (!type.empty())
            lines.push_back(testing::EndsWith("bad format for key:[<b>" + key + "</b>], Not " + type + " Type"));

        const ExpectedLog log(key);
        const Table parsed(ToParamRows(ParseWith(key, text)));
        EXPECT_EQ(parsed.Find(key)->content, left) << key;
        EXPECT_THAT(log.Lines(), testing::ElementsAreArray(lines));
    }
}

TEST(Parameters, ReachTheHighestEconomyLevelThatIsNotAboveTheMeasure) {
    Parameters parameters{.ECONOMY_SYS_LEVELS = {10, 20, 30}, .ECONOMY_SYS_BUFF = {101, 102, 103}};
    const auto reached = [&](int measure) {
        const EconomyLevel economy = GetGameEconomySystemBuff(parameters, measure);
        return std::pair(economy.level, economy.buff);
    };
    EXPECT_EQ(reached(5), std::pair(0, -1));
    EXPECT_EQ(reached(10), std::pair(0, 101));
    EXPECT_EQ(reached(25), std::pair(1, 102));
    EXPECT_EQ(reached(100), std::pair(2, 103));

    parameters.ECONOMY_SYS_BUFF = {101};
    const ExpectedLog unpaired("Parameter config wrong! Check ECONOMY_SYS_LEVELS and ECONOMY_SYS_BUFF");
    EXPECT_EQ(reached(25), std::pair(0, -1));
}

}  // namespace parameters_test
