#include "view/texts/buff_descriptions.h"

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "sim/buffs/game_buff_base.h"
#include "sim/data/buff_rows.h"
#include "sim/data/configurator.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/data/unit_rows.h"
#include "view/texts/value_texts.h"

namespace {

constexpr int MaxBuffNesting = 4;  // Rows may name one another in a circle.

// -1, which is no row and no field, for what is no whole number.
int ParseBuffIndex(std::string_view text) { return BuffValue::Parse(text).integer.value_or(-1); }

}  // namespace

BuffDescriptions::BuffDescriptions(const Scope& app) : BuffDescriptions(app, app.Need<Configurator>()) {}

BuffDescriptions::BuffDescriptions(const Scope& app, const Configurator& tablesOfPlayer)
    : _texts(app.Need<Localization>()), _appTables(app.Need<Configurator>()), _tables(tablesOfPlayer) {}

std::string BuffDescriptions::GetGameBuffDescriptionByConfig(const GameBuffConfig& config,
                                                             const Options& options) const {
    const bool hasOwnText = !Miscs::IsNullOrEmpty(config.loc_key);
    const auto* ofKind = hasOwnText ? nullptr : _appTables.Get<GameBuffDescriptionConfig>().Find(config.buff_key);
    Localization::Arguments arguments;
    for (const std::string& entry : ofKind ? ofKind->loc_param_desc : config.loc_param_desc)
        arguments.push_back(FillPlaceholder(entry, config, options));
    return _texts.GetLocalizedStr(hasOwnText ? config.loc_key : "game_buff_desc_" + config.buff_key, arguments);
}

std::string BuffDescriptions::GetGameBuffDescriptionById(int id) const {
    const GameBuffConfig* config = _tables.Get<GameBuffConfig>().At(id);
    return config ? GetGameBuffDescriptionByConfig(*config) : "";
}

std::string BuffDescriptions::GetDescription(const GameBuffBase& buff) const {
    return GetGameBuffDescriptionByConfig(*buff.config, {.FightUnit = buff.Target});
}

std::string BuffDescriptions::GetLeaderBuffDesc(const LeaderBuffConfig& config) const {
    if (config.special_desc != "empty") return _texts.GetLocalizedStr("leader_buff_desc_" + std::to_string(config.id));
    std::string lines;
    for (const int id : config.buffs) lines += GetGameBuffDescriptionById(id) + '\n';
    return lines;
}

std::string BuffDescriptions::FillPlaceholder(std::string_view entry, const GameBuffConfig& config,
                                              const Options& options) const {
    constexpr std::string_view Reference = "ref:";
    const bool isReference = entry.starts_with(Reference);
    std::vector<std::string_view> parts = Miscs::Split(entry.substr(isReference ? Reference.size() : 0), '_');
    parts.resize(3);
    const GameBuffConfig* row = isReference ? _appTables.Get<GameBuffConfig>().At(ParseBuffIndex(parts[1])) : &config;
    const int field = ParseBuffIndex(parts[isReference ? 2 : 1]);
    return GetStringFormatByLocParamType(parts[0], row ? row->Text(field) : "", options);
}

std::string BuffDescriptions::GetStringFormatByLocParamType(std::string_view type, std::string_view content,
                                                            const Options& options) const {
    // Not through Fix, which keeps only four decimals.
    float number = 0;
    TypeParse::TryParse(content.substr(std::min(content.find_first_not_of(" +"), content.size())), number);
    number *= options.Ratio;

    if (type == "ps") return GetPercentageStringAddValue(number);
    if (type == "rate") return Miscs::ToPercentageStringValue(number);
    if (type == "addvalue") return Miscs::ToAddString(_texts, number);
    if (type == "res") return _texts.GetResourceNameByKey(content);
    if (type == "weather") return _texts.GetWeatherNameByKey(content);
    if (type == "building") return _texts.GetBuildingNameByKey(content);
    if (type == "buildingtype") return _texts.GetBuildingTypeNameByType(ParseBuffIndex(content));
    if (type == "bond") return _texts.GetBondTagName(content);
    if (type == "bondparam") return options.ExtraTag.empty() ? "" : _texts.GetBondTagName(options.ExtraTag);
    if (type == "weaponAtk") return GetWeaponAtk(ParseBuffIndex(content));
    if (type == "fightunit")
        return GetBuffUnitName(Miscs::IsNullOrEmpty(options.FightUnit) ? content : options.FightUnit);
    if (type == "buff") {
        BuffDescriptions inner = *this;
        return ++inner._nesting > MaxBuffNesting ? "" : inner.GetGameBuffDescriptionById(ParseBuffIndex(content));
    }
    return std::string(content);
}

std::string BuffDescriptions::GetBuffUnitName(std::string_view target) const {
    using Miscs::SetEmphasizeColor;
    if (target == "all") return SetEmphasizeColor(_texts.GetLocalizedStr("game_buff_unit_all"));
    if (target == "unit") return SetEmphasizeColor(_texts.GetLocalizedStr("game_buff_unit"));
    if (std::ranges::count(_tables.Get<BondTagBuffConfig>(), target, &BondTagBuffConfig::tag))
        return _texts.GetLocalizedStr("buff_name_desc_bond_tag", {SetEmphasizeColor(_texts.GetBondTagName(target))});
    if (_tables.Get<SoldierGroupConfig>().Find(target)) return SetEmphasizeColor(_texts.GetSoldierNameBykey(target));
    if (_tables.Get<DefenceTowerConfig>().Find(target)) return SetEmphasizeColor(_texts.GetBuildingNameByKey(target));
    return "";
}

std::string BuffDescriptions::GetWeaponAtk(int weaponId) const {
    const WeaponConfig* weapon = _tables.Get<WeaponConfig>().At(weaponId);
    return std::to_string(weapon ? weapon->atk_0 : 0);
}

std::string BuffDescriptions::GetPercentageStringAddValue(float value) const {
    return _texts.GetLocalizedStr(value < 0 ? "value_decrease" : "value_increase",
                                  {Miscs::ToPercentageStringValue(std::abs(value))});
}
