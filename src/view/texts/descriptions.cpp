#include "view/texts/descriptions.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "sim/data/localization.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "sim/units/soldiers/army_records.h"

namespace {

constexpr int MaxBuildingLevels = 3;

std::string Highlighted(std::string_view text) { return Miscs::SetBold(Miscs::SetEmphasizeColor(text)); }

std::string JoinWithSlashes(const std::vector<std::string>& items) { return fmt::format("{}", fmt::join(items, "/")); }

std::string GainedExpText(const BuffConfig& config) {
    return config.gain_exp < 1 ? Miscs::SetColor(std::to_string(config.gain_exp), "red")
                               : Miscs::SetColor(fmt::format("+{}", config.gain_exp), "green");
}

bool NamesNeighbour(const BuffConfig& config) {
    return config.from_building != -1 || config.from_type != BuildingTypeType::NONE;
}

// Empty for rows with a `from_building`.
std::string NeighbourTypeName(const Localization& texts, const BuffConfig& config, BuildingTypeType type) {
    return config.from_building == -1 ? texts.GetBuildingTypeNameByType(int(type)) : "";
}

}  // namespace

Descriptions::Descriptions(const Scope& app) : _texts(app.Need<Localization>()), _tables(app.Need<Configurator>()) {}

std::string Descriptions::GetResourceNameWithIconByKey(std::string_view key) const {
    return Miscs::ToSpriteName(key) + _texts.GetResourceNameByKey(key);
}

std::string Descriptions::GetBondTagNameWithIcon(std::string_view key) const {
    return Miscs::ToSpriteName(fmt::format("bond_{}", key)) + ' ' + _texts.GetBondTagName(key);
}

std::string Descriptions::GetQualityNameColored(int quality) const {
    return Miscs::SetColor(_texts.GetQualityName(quality), Miscs::GetQualityColor(quality));
}

std::string Descriptions::GetKeyWordExplainByKey(std::string_view key) const {
    const std::string text = _texts.GetLocalizedStr(fmt::format("word_exp_{}", key));
    return key == "productivity" ? text + ProductivityScale() : text;
}

std::string Descriptions::GetBuildingLevelByConfig(const BuildingConfig& config, bool needBrackets) const {
    const char last = config.key.empty() ? '0' : config.key.back();
    const int level = last >= '0' && last <= '9' ? last - '0' + 1 : 1;
    const std::string text = config.next < 0
                                 ? _texts.GetLocalizedStr("building_intro_panel_level_max")
                                 : _texts.GetLocalizedStr("building_intro_panel_level", {std::to_string(level)});
    return needBrackets ? '(' + text + ')' : text;
}

std::string Descriptions::GetLevelStarsByLevel(int currentLevel, int maxLevel) {
    return Miscs::Repeat(Miscs::ToSpriteName("level_star"), currentLevel) +
           Miscs::Repeat(Miscs::ToSpriteName("level_star_empty"), maxLevel - currentLevel);
}

std::string Descriptions::GetLevelStarsByBuildingKey(std::string_view key, const DefenceTowerDao* tower) const {
    if (const DefenceTowerConfig* kind = _tables.Get<DefenceTowerConfig>().Find(key))
        return GetLevelStarsByLevel(tower ? tower->level + 1 : 1, kind->MaxLevel());

    const std::string_view base = key.substr(0, key.rfind('_') + 1);
    int index = 0;
    if (base.empty() || !TypeParse::TryParse(key.substr(base.size()), index)) return "";
    int levels = MaxBuildingLevels;
    while (levels > 1 && !_tables.Get<BuildingConfig>().Find(fmt::format("{}{}", base, levels - 1))) --levels;
    return GetLevelStarsByLevel(index + 1, levels);
}

std::string Descriptions::GetProductionLinkInfoByBuildingKey(std::string_view key, bool fillsLink) const {
    const auto holdsIt = [&](const ProductionLinkConfig& link) {
        return std::ranges::count(link.building_key_list, key) > 0;
    };
    if (std::ranges::none_of(_tables.Get<ProductionLinkConfig>(), holdsIt)) return "";
    const std::string filled = Miscs::ToSpriteName(_tables.GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY);
    return filled + (fillsLink ? filled : Miscs::ToSpriteName("production_link_empty"));
}

std::string Descriptions::GetBuffDescriptionByConfig(const BuffConfig& config) const {
    if (!NamesNeighbour(config)) return "";
    return _texts.GetLocalizedStr("buff_desc",
                                  {NeighbourTypeName(_texts, config, config.from_type),
                                   NeighbourTypeName(_texts, config, config.to_type), GainedExpText(config)});
}

std::string Descriptions::GetBuffDescriptionByFromBuilding(const BuffConfig& config) const {
    if (!NamesNeighbour(config)) return "";
    return _texts.GetLocalizedStr("buff_desc_from_building",
                                  {NeighbourTypeName(_texts, config, config.to_type), GainedExpText(config)});
}

std::string Descriptions::GetBuildingProductionBuffDescriptionFromBuff(const BuildingProductionBuffConfig& config,
                                                                       float modifier) const {
    std::vector<std::string> types, resources;
    for (const BuildingTypeType type : config.limit_building_type_list)
        types.push_back(Highlighted(_texts.GetBuildingTypeNameByType(int(type))));
    for (const std::string& key : config.limit_resource_list) {
        const ResourceConfig* resource = _tables.Get<ResourceConfig>().Find(key);
        resources.push_back(Yield(key, resource && !resource->is_static));
    }
    const int gain = int(std::nearbyint(float(config.buff_ratio) * modifier * 100)) - 100;
    const std::string change =
        _texts.GetLocalizedStr(gain > 0 ? "value_increase" : "value_decrease", {fmt::format("{}%", std::abs(gain))});
    return _texts.GetLocalizedStr(
        "building_intro_panel_desc_building_buff",
        {JoinWithSlashes(types), JoinWithSlashes(resources), Miscs::SetBold(Miscs::SetEnoughColor(change, gain > 0))});
}

std::string Descriptions::GetProductivityDescriptionByFromBuilding(const BuildingConfig& config) const {
    const std::string& covered = config.production_config.nr_catch;
    if (covered == "none") return "";
    std::vector<std::string> yields;
    for (const ResourceKeyPair& held : config.res_config.resource_add_list) yields.push_back(Yield(held.key, false));
    for (const ResourceKeyPair& made : config.production_config.production_add_list)
        yields.push_back(Yield(made.key, true));
    const std::string text =
        _texts.GetLocalizedStr("building_intro_panel_desc_from_building_cover",
                               {Highlighted(_texts.GetNaturalResourceNameByKey(covered)), JoinWithSlashes(yields)});
    return covered == "productivity" ? text + ProductivityScale() : text;
}

std::string Descriptions::Yield(std::string_view resource, bool isDaily) const {
    const std::string name = Highlighted(GetResourceNameWithIconByKey(resource));
    return isDaily ? name + Highlighted(_texts.GetLocalizedStr("basic_production")) : name;
}

std::string Descriptions::ProductivityScale() const {
    const std::string lowToHigh = _texts.Translate("低") + Miscs::ToSpriteName("positive_to") + _texts.Translate("高");
    std::string scale = "\n\n" + Miscs::SetSizePercent(lowToHigh, 90);
    for (const Color color : ProductivityColors) Miscs::AppendColorText(scale, "■", Miscs::ToHtmlRgb(color));
    return scale;
}
