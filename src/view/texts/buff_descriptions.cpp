/*
 * Builds the texts that describe buffs. Descriptions by row, by id or for a running buff meet in
 * GetGameBuffDescriptionByConfig, which gets a text key with typed placeholders, has
 * GetStringFormatByLocParamType turn each placeholder into words or figures, and may append notes.
 * A placeholder can name another buff, so the formatting can call back into the descriptions. The
 * app's tables choose the text key, while the tables given to the constructor supply the rows that
 * are looked up by id or name.
 */
#include "view/texts/buff_descriptions.h"

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "sim/buffs/game_buff_base.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/buff_text.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/texts/value_texts.h"

namespace {

constexpr int MaxBuffNesting = 4;  // Rows may refer to each other in a circle.

// Returns -1, which no row has, if the text is not a whole number.
int ParseBuffIndex(std::string_view text) { return BuffValue::Parse(text).integer.value_or(-1); }

// Reads the number as a float, because Fix::Parse keeps only four decimals.
float ParseShownBuffNumber(std::string_view text) {
    while (text.starts_with(' ') || text.starts_with('+')) text.remove_prefix(1);
    float number = 0;
    // For "+0.25 " the loop has dropped the plus and this cuts the last space, which leaves 0.25.
    // In a text without other characters the search gives npos, and npos + 1 wraps to 0, so an
    // empty text is parsed.
    TypeParse::TryParse(text.substr(0, text.find_last_not_of(' ') + 1), number);
    return number;
}

// The key of a note on how the buff works for soldiers. Empty if the buff needs no note.
std::string_view NoteOnSoldiers(std::string_view text) {
    if (text == "game_buff_desc_reduce_damage_rate" || text == "game_buff_desc_reduce_damage_value")
        return "game_buff_soldiers_armour";
    if (text == "game_buff_desc_hp_recover_speed_when_hurt") return "game_buff_soldiers_recovery";
    if (text == "game_buff_desc_hp_cost_every_atk") return "game_buff_soldiers_shots";
    return "";
}

}  // namespace

// Without separate tables, those of the app serve both purposes.
BuffDescriptions::BuffDescriptions(const Scope& app) : BuffDescriptions(app, app.Need<Configurator>()) {}

BuffDescriptions::BuffDescriptions(const Scope& app, const Configurator& tablesOfPlayer)
    : _texts(app.Need<Localization>()), _appTables(app.Need<Configurator>()), _tables(tablesOfPlayer) {}

std::string BuffDescriptions::GetGameBuffDescriptionByConfig(const GameBuffConfig& config,
                                                             const Options& options) const {
    const BuffText text = FindBuffText(_appTables, config);
    Localization::Arguments arguments;
    // A placeholder without content passes on an empty text. That suits types such as bondparam,
    // which take their value from the options.
    for (const auto& [type, content] : text.placeholders)
        arguments.push_back(GetStringFormatByLocParamType(type, content.value_or(""), options));
    // These texts get an extra sentence about whole points. The attack rate gets it only when the
    // options have no figures.
    const bool isCut = text.key == "game_buff_desc_recover_hp_rate" ||
                       text.key == "game_buff_desc_reduce_damage_rate" ||
                       (text.key == "game_buff_desc_atk_rate" && !options.HasFigures);
    std::string description = _texts.GetLocalizedStr(text.key, arguments);
    if (isCut) description += _texts.GetLocalizedStr("game_buff_whole_points");
    // A unit given in the options goes before the target in the row.
    const std::string_view target = options.FightUnit.empty() ? config.Text(0) : options.FightUnit;
    const std::string_view note = NoteOnSoldiers(text.key);
    // Only a key of DefenceTowerConfig suppresses the note, so a target that names no single tower
    // keeps it.
    if (!note.empty() && !_tables.Get<DefenceTowerConfig>().Find(target)) description += _texts.GetLocalizedStr(note);
    return description;
}

std::string BuffDescriptions::GetGameBuffDescriptionById(int id, const Options& options) const {
    const GameBuffConfig* config = _tables.Get<GameBuffConfig>().At(id);
    // An id without a row, such as the -1 from ParseBuffIndex, gives an empty text.
    return config ? GetGameBuffDescriptionByConfig(*config, options) : "";
}

std::string BuffDescriptions::GetDescription(const GameBuffBase& buff, const AttackBoons& boons) const {
    // Passes the running buff's own target and tag, so the text names these and not the unit in
    // the row.
    return GetGameBuffDescriptionByConfig(*buff.config,
                                          {.FightUnit = buff.Target, .ExtraTag = buff.Tag, .Attack = boons});
}

std::string BuffDescriptions::GetLeaderBuffDesc(const LeaderBuffConfig& config) const {
    // The word "empty" marks a row that is described by its buffs. Any other value leads to a text
    // of its own, such as leader_buff_desc_7 for id 7.
    if (config.special_desc != "empty") return _texts.GetLocalizedStr("leader_buff_desc_" + std::to_string(config.id));
    std::string lines;
    // Each buff ends with a line break, the last one too, whereas GetEndlessBuffDesc puts breaks
    // only between lines.
    for (const int id : config.buffs) lines += GetGameBuffDescriptionById(id) + '\n';
    return lines;
}

std::string BuffDescriptions::GetEndlessBuffDesc(const EndlessBuffConfig& config, const std::string& unit) const {
    std::string lines;
    for (const int id : config.buffs)
        lines += (lines.empty() ? "" : "\n") + GetGameBuffDescriptionById(id, {.FightUnit = unit});
    return lines;
}

std::string BuffDescriptions::GetStringFormatByLocParamType(std::string_view type, std::string_view content,
                                                            const Options& options) const {
    // A content of 0.2 with a Ratio of 0.5 gives 0.1. Only ps, rate and addvalue use this number,
    // so the ratio has no effect on the other types.
    const float number = ParseShownBuffNumber(content) * options.Ratio;

    if (type == "ps") return GetPercentageStringAddValue(number);
    if (type == "rate") return Miscs::ToPercentageStringValue(number);
    if (type == "addvalue") return Miscs::ToAddString(_texts, number);
    if (type == "res") return _texts.GetResourceNameByKey(content);
    if (type == "weather") return _texts.GetWeatherNameByKey(content);
    if (type == "building") return _texts.GetBuildingNameByKey(content);
    if (type == "buildingtype") return _texts.GetBuildingTypeNameByType(ParseBuffIndex(content));
    if (type == "bond") return _texts.GetBondTagName(content);
    if (type == "bondparam") return options.ExtraTag.empty() ? "" : _texts.GetBondTagName(options.ExtraTag);
    if (type == "weaponAtk") return GetWeaponAtk(ParseBuffIndex(content), options.Attack);
    if (type == "fightunit")
        return GetBuffUnitName(Miscs::IsNullOrEmpty(options.FightUnit) ? content : options.FightUnit);
    if (type == "buff") {
        // The count is raised in a copy, so it measures the depth of one chain of references, and
        // buffs side by side do not add up. Counting from 0, levels 1 to 4 are described and a
        // fifth gives an empty text, which ends a circle.
        BuffDescriptions inner = *this;
        if (++inner._nesting > MaxBuffNesting) return "";
        // Only the attack boons are handed down. The unit, tag and ratio of the outer buff do not
        // apply to the inner one.
        return inner.GetGameBuffDescriptionById(ParseBuffIndex(content), {.Attack = options.Attack});
    }
    // A type not listed above shows its content unchanged.
    return std::string(content);
}

std::string BuffDescriptions::GetBuffUnitName(std::string_view target) const {
    using Miscs::SetEmphasizeColor;
    // The first match wins: the two fixed words, then bond tags, soldiers and towers. A name found
    // nowhere gives an empty text.
    if (target == "all") return SetEmphasizeColor(_texts.GetLocalizedStr("game_buff_unit_all"));
    if (target == "unit") return SetEmphasizeColor(_texts.GetLocalizedStr("game_buff_unit"));
    if (std::ranges::count(_tables.Get<BondTagBuffConfig>(), target, &BondTagBuffConfig::tag))
        return _texts.GetLocalizedStr("buff_name_desc_bond_tag", {SetEmphasizeColor(_texts.GetBondTagName(target))});
    if (_tables.Get<SoldierGroupConfig>().Find(target)) return SetEmphasizeColor(_texts.GetSoldierNameBykey(target));
    if (_tables.Get<DefenceTowerConfig>().Find(target)) return SetEmphasizeColor(_texts.GetBuildingNameByKey(target));
    return "";
}

std::string BuffDescriptions::GetWeaponAtk(int weaponId, const AttackBoons& boons) const {
    const WeaponConfig* weapon = _tables.Get<WeaponConfig>().At(weaponId);
    // Shows the weapon's atk_0 after the boons are applied, or 0 for an unknown weapon.
    return std::to_string(weapon ? boons.On(weapon->atk_0) : 0);
}

std::string BuffDescriptions::GetPercentageStringAddValue(float value) const {
    // The sign only chooses the wording, and the figure is shown without it: -0.2 uses
    // value_decrease with the percentage of 0.2. Zero counts as an increase.
    return _texts.GetLocalizedStr(value < 0 ? "value_decrease" : "value_increase",
                                  {Miscs::ToPercentageStringValue(std::abs(value))});
}
