/*
 * Checks the buff rows against the kind of buff they claim to be, and the tags and texts that go
 * with them. The list from BuffFieldsOf drives it: it gives the number and kinds of the
 * parameters, and JudgeBuffField tests one parameter against its kind. CheckBuffs covers the data
 * and CheckBuffTexts the sentences, and neither depends on the other having run. Findings are
 * added to the Problems passed in, so one bad row does not stop the rows after it.
 */
#include "packer/buff_checks.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <set>

#include "packer/texts.h"
#include "sim/data/lookups/buff_text.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/unit_rows.h"

namespace {

bool IsBondTag(const Configurator& tables, const std::string& tag) {
    return std::ranges::count(tables.Get<BondTagBuffConfig>(), tag, &BondTagBuffConfig::tag) > 0;
}

// Works for any row type that has tag_1, tag_2, Key() and a Table name. CheckBuffs runs it for
// towers and for soldier groups.
template <typename Unit>
void CheckBondTags(const Configurator& tables, Problems& problems) {
    for (const Unit& unit : tables.Get<Unit>()) {
        for (const std::string& tag : {unit.tag_1, unit.tag_2}) {
            // An empty tag means that the unit has no bond in that place, so it is no problem.
            if (tag.empty() || IsBondTag(tables, tag)) continue;
            problems.Add(fmt::format("{}.json", Unit::Table), unit.Key(), "tag_1, tag_2", "{}.json has no row for {}",
                         BondTagBuffConfig::Table, tag);
        }
    }
}

// A target is one of the two fixed words, a bond tag, or the key of a tower or soldier group. The
// text has to match exactly, including its case.
bool IsBuffTarget(const Configurator& tables, const std::string& text) {
    return text == "all" || text == "unit" || IsBondTag(tables, text) || tables.Get<DefenceTowerConfig>().Find(text) ||
           tables.Get<SoldierGroupConfig>().Find(text);
}

// Each row of the table holds a list of weathers, so the key is searched for inside every row's
// list and not among the rows' own keys.
bool IsKindOfWeather(const Configurator& tables, const std::string& text) {
    return std::ranges::any_of(tables.Get<WeathersConfig>(), [&](const WeathersConfig& run) {
        return std::ranges::count(run.weathers, text, &WeatherConfig::key) > 0;
    });
}

// The result for one parameter. The wanted text is filled in for sound parameters too, because
// CheckBuffRow also uses it to describe the whole form of a buff.
struct BuffFieldVerdict {
    bool isSound;
    const char* wanted;
};

// Tests the parameter at this place against the field that the buff's type has there. The place
// must be below the number of fields of that type. CheckBuffRow calls this before it compares the
// counts, so Text and Value also get places for which the row has no parameter.
BuffFieldVerdict JudgeBuffField(const Configurator& tables, const GameBuffConfig& buff, int place) {
    const std::string& text = buff.Text(place);
    const BuffValue value = buff.Value(place);
    // Text that is no whole number becomes -1. The building type refuses that by its range, while
    // weapons and buffs refuse it as long as the lookup of -1 finds no row.
    const int id = value.integer.value_or(-1);
    switch (BuffFieldsOf(buff.type)[size_t(place)]) {
        case BuffField::Unit:
            return {IsBuffTarget(tables, text), "a unit or a tag"};
        case BuffField::Number:
            return {value.number.has_value(), "a number"};
        case BuffField::Integer:
            return {value.integer.has_value(), "a whole number"};
        case BuffField::Resource:
            return {tables.Get<ResourceConfig>().Find(text) != nullptr, "a resource"};
        case BuffField::Weather:
            return {IsKindOfWeather(tables, text), "a kind of weather"};
        case BuffField::Building:
            return {tables.Get<BuildingConfig>().Find(text) != nullptr, "a building"};
        case BuffField::BuildingType:
            return {id >= 0 && id <= int(BuildingTypeType::OTHER), "the number of a building type"};
        case BuffField::Weapon:
            return {tables.Get<WeaponConfig>().At(id) != nullptr, "the id of a weapon"};
        // Leaves the switch because this case needs two steps: find the other buff, then look at
        // its type. Every other case returns, so the code below handles only this one.
        case BuffField::Buff:
            break;
    }
    const GameBuffConfig* other = tables.Get<GameBuffConfig>().At(id);
    // The other buff must exist and be of a kind for units. Its own parameters are not judged
    // here, since CheckBuffs visits that row as well.
    return {other && IsForFightUnit(other->type), "the id of a buff for units"};
}

// Whether the buff grows with the army. Such a buff's start value must be 0.
bool GrowsWithArmy(GameBuffType type) {
    using enum GameBuffType;
    // Relies on the order of the enumerators: every kind declared between these two counts as
    // growing. Moving one of them, or adding a kind in between, changes which buffs must start at
    // 0.
    return type >= ATK_SPEED_BY_UNIT_COUNT && type <= ATK_BY_SAME_TAG_COUNT;
}

void CheckBuffRow(const Configurator& tables, const GameBuffConfig& buff, Problems& problems) {
    const std::string file = fmt::format("{}.json", GameBuffConfig::Table), row = fmt::format("row {}", buff.id);
    // Stops here because the fields to expect depend on the type, so nothing further about this
    // row can be judged.
    if (buff.type == GameBuffType::NONE)
        return problems.Add(file, row, "buff_key", "there is no kind of buff called {}", buff.buff_key);

    const size_t count = BuffFieldsOf(buff.type).size();
    std::vector<const char*> form;
    // This first pass ignores the verdicts and gathers only the descriptions, for the message
    // about a wrong count.
    for (int place = 0; place < int(count); ++place) form.push_back(JudgeBuffField(tables, buff, place).wanted);
    // An empty param counts as no parameters, whatever the parsed list holds. A kind with a unit
    // and a number that is given one parameter is reported as taking "a unit or a tag, a number".
    // Returning here keeps the loop below from also complaining about places that do not exist.
    if ((buff.param.empty() ? 0 : buff.parameters.size()) != count) {
        return problems.Add(file, row, "param", "{} takes {}", buff.buff_key,
                            form.empty() ? "nothing" : fmt::to_string(fmt::join(form, ", ")));
    }
    for (int place = 0; place < int(count); ++place) {
        const auto [isSound, wanted] = JudgeBuffField(tables, buff, place);
        if (!isSound) problems.Add(file, row, "param", "\"{}\" is not {}", buff.Text(place), wanted);
    }
    // Place 1 is the second parameter, which holds the start value for these kinds. A 5 there is
    // reported as growing "from 0 on, not from 5".
    if (GrowsWithArmy(buff.type) && buff.Number(1) != 0)
        problems.Add(file, row, "param", "{} grows from 0 on, not from {}", buff.buff_key, buff.Text(1));
}

}  // namespace

void CheckBuffs(const Configurator& tables, Problems& problems) {
    CheckBondTags<DefenceTowerConfig>(tables, problems);
    CheckBondTags<SoldierGroupConfig>(tables, problems);
    for (const GameBuffConfig& buff : tables.Get<GameBuffConfig>()) CheckBuffRow(tables, buff, problems);
}

void CheckBuffTexts(const Configurator& tables, const Localization& texts, Problems& problems) {
    std::set<std::string> missing;
    for (const GameBuffConfig& buff : tables.Get<GameBuffConfig>()) {
        const std::string file = fmt::format("{}.json", GameBuffConfig::Table), row = fmt::format("row {}", buff.id);
        const auto [key, placeholders] = FindBuffText(tables, buff);
        const LocalizationSentence* sentence = texts.Find(key);
        if (!sentence) {
            // Several buffs can share one key. The insert succeeds only the first time, so a
            // missing text is reported once and not for each buff.
            if (missing.insert(key).second) problems.Add("texts", key, "", "is missing");
        } else if (const int count = CountPlaceholders(sentence->english); count != int(placeholders.size())) {
            problems.Add(file, row, "loc_param_desc",
                         "{} needs an entry for each of its {} placeholders, here or in {}.json", key, count,
                         GameBuffDescriptionConfig::Table);
        }
        // Runs even if the sentence is missing or the counts differ, so entries that name an
        // unknown field are reported in the same run.
        for (const BuffPlaceholder& placeholder : placeholders) {
            if (!placeholder.content)
                problems.Add(file, row, "loc_param_desc", "{} names a field that there is not", placeholder.type);
        }
    }
}
