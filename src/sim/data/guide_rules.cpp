/*
 * Finds a guide's key in a fixed table and turns the row into the LessonRules of its match.
 * "weak_guide_level" is answered before the search and carries only its key, an unknown key yields
 * default rules, and a found row starts a lesson without enemies.
 */
#include "sim/data/guide_rules.h"

#include <array>

namespace {

// Which choices a guide offers when the army gains a level. `Drawn`: random choices.
enum Offers { Drawn = -1, GroupsAndTower, GroupsAndTrap, Promotion };

// Must stay above Guides, which copies it while both are initialized in the order of the file.
const std::vector<int> LongDays = {240, 120, 120, 120, 120, 180, 120, 120, 120, 120,
                                   120, 180, 120, 120, 120, 180, 120, 120, 240, 24000};

struct Guide {
    std::string_view key;
    Fix buildDurationRate;
    Offers offers;
    std::vector<int> dayLengths;  // In seconds. If empty, the map's environment decides.
};

const std::array Guides = {
    Guide{"guide_level_intro", 1, Drawn, {300000, 2000}},
    Guide{"guide_level_1", Fix::PointOne * 4, GroupsAndTower, {}},
    Guide{"guide_level_2", Fix::PointOne * 2, GroupsAndTower, {20, 300000}},
    Guide{"guide_level_ink", Fix::PointOne * 4, GroupsAndTower, {}},
    Guide{"guide_level_farmland", Fix::PointOne * 4, GroupsAndTower, {}},
    Guide{"guide_level_logging_camp", Fix::PointOne * 4, GroupsAndTower, {}},
    Guide{"guide_level_soldier", Fix::PointOne * 2, GroupsAndTower, LongDays},
    Guide{"guide_level_defense_tower", Fix::PointOne * 2, GroupsAndTower, LongDays},
    Guide{"guide_level_trap", Fix::PointOne * 2, GroupsAndTrap, LongDays},
    Guide{"guide_level_production_line", Fix::PointOne * 2, Promotion, LongDays},
    Guide{"guide_level_test", 1, GroupsAndTower, {}},
};

}  // namespace

LessonRules RulesOfGuide(std::string_view guide) {
    if (guide == "weak_guide_level") return {.guide = std::string(guide)};  // The match begins with the usual rules.
    const auto found = std::ranges::find(Guides, guide, &Guide::key);
    if (found == Guides.end()) return {};
    // soldierChoiceSeries receives the number of the Offers value, such as -1 for Drawn or 2 for
    // Promotion, so reordering that enum changes what the match gets.
    return {.guide = std::string(guide),
            .inLesson = true,
            .enemiesCome = false,
            .buildDurationRate = found->buildDurationRate,
            .dayLengths = found->dayLengths,
            .soldierChoiceSeries = found->offers};
}
