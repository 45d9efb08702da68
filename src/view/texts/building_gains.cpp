#include "view/texts/building_gains.h"

#include <fmt/format.h>

#include "engine/text/rich_text.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_model.h"
#include "sim/building/building_worth.h"
#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "view/texts/buff_descriptions.h"

namespace {

template <typename AmountText>
void AppendFigures(std::string& line, const std::vector<ResourceKeyPair>& resources, AmountText amountOf) {
    for (const ResourceKeyPair& figure : resources) {
        if (figure.count != 0)
            line += fmt::format("{}{}{}", line.empty() ? "" : "  ", Miscs::ToSpriteName(figure.key), amountOf(figure));
    }
}

std::vector<ResourceKeyPair> GetDefence(const BuildingConfig& building) {
    constexpr int FarSight = 10;  // Only halls and lookouts see farther.
    std::vector<ResourceKeyPair> defence;
    if (building.building_type == BuildingTypeType::WALL) defence.push_back({"health", building.health_max});
    if (building.vision_radius > FarSight) defence.push_back({"eye", int(building.vision_radius)});
    return defence;
}

// What a building costs and brings. For an upgrade, what the upgrade itself costs and brings.
struct BuildingChange {
    std::vector<ResourceKeyPair> costs, upkeep;
    BuildingGains gains;
    bool isUpgrade = false;
    bool isOfHall = false;  // True for the hall's next level, whose daily gains already include the town's buffs.
};

BuildingChange ChangeBy(const MatchView& match, const BuildingConfig& building) {
    const auto& worth = match.Read<BuildingWorth>();
    BuildingChange change = {.costs = worth.GetBuildingCost(building),
                             .upkeep = building.production_config.production_mines_list,
                             .gains = GetBuildingGains(match, building)};
    const BuildingConfig* before = GetLevelBefore(match.Read<MatchTables>().Of(LocalPlayer), building);
    if (!before) return change;

    change.isUpgrade = true;
    change.gains = GetUpgradeGains(match, *before, building);
    AddResources(change.costs, worth.GetBuildingCost(*before), -1);
    AddResources(change.upkeep, before->production_config.production_mines_list, -1);

    const BuildingDao* hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    change.isOfHall = hall && hall->config->id == before->id;
    if (!change.isOfHall) return change;
    for (const ResourceKeyPairDelta& profit : worth.GetBuildingUpgradeProfit({hall})) {
        const auto gift = std::ranges::find(change.gains.daily, profit.key, &ResourceKeyPair::key);
        if (profit.isPerHour && gift != change.gains.daily.end()) gift->count = profit.deltaChange;
    }
    return change;
}

}  // namespace

BuildingGains GetBuildingGains(const MatchView& match, const BuildingConfig& building) {
    BuildingGains gains = {.once = building.res_config.resource_add_list,
                           .daily = building.production_config.production_add_list,
                           .room = building.cap_config.capacity_modification_list,
                           .defence = GetDefence(building)};
    if (const int exp = building.property_config.gain_exp; exp > 0) gains.once.push_back({"exp", exp});
    if (const LabConfig* lab = match.Read<LabModel>().GetLabConfigByKey(building.key))
        gains.daily.push_back({"exp", lab->speed});
    return gains;
}

BuildingGains GetUpgradeGains(const MatchView& match, const BuildingConfig& before, const BuildingConfig& next) {
    BuildingGains gains = GetBuildingGains(match, next), had = GetBuildingGains(match, before);
    // An upgrade adds only the difference in experience and static resources. Other goods are given in full again.
    std::erase_if(had.once, [&stock = match.Read<ResourceModel>()](const ResourceKeyPair& gift) {
        return gift.key != "exp" && !stock.IsResourceStatic(gift.key);
    });
    AddResources(gains.once, had.once, -1);
    AddResources(gains.daily, had.daily, -1);
    AddResources(gains.room, had.room, -1);
    AddResources(gains.defence, had.defence, -1);
    return gains;
}

std::string AmountAtAnyPlace(const BuildingConfig& building, int count, Fix rate) {
    const auto amount = [&](Fix productivity) { return Mathd::CeilToInt(productivity * count * rate); };
    if (building.production_config.nr_catch == "none") return std::to_string(amount(1));
    const Fix single = building.production_config.productivity_factor;  // What one resource tile or soil level adds.
    return fmt::format("{}~{}", amount(single), amount(single * building.MostAround()));
}

std::string DescribeRoom(const Localization& texts, const BuildingGains& gains) {
    std::string room;
    AppendFigures(room, gains.room, [](const ResourceKeyPair& more) { return fmt::format("{:+}", more.count); });
    return room.empty() ? "" : texts.GetLocalizedStr("building_intro_room", {room});
}

std::string DescribeDefence(const BuildingGains& gains, std::string_view sign) {
    std::string defence;
    AppendFigures(defence, gains.defence, [&](const auto& gain) { return fmt::format("{}{}", sign, gain.count); });
    return defence;
}

BuildingFigures DescribeFigures(const Scope& scene, const BuildingConfig& building) {
    const auto& match = scene.Need<MatchView>();
    const auto& texts = scene.Need<Localization>();
    const BuildingChange change = ChangeBy(match, building);
    std::string perDay = texts.GetLocalizedStr("basic_per_day");
    perDay.insert(1, "\u2060");  // Keeps "/天" on one line.
    const char* sign = change.isUpgrade ? "+" : "";
    const GlobalBuffData& buffs = match.Read<GameBuffController>().GetGlobalBuffData();
    const auto once = [&](const ResourceKeyPair& gift) {
        return sign + AmountAtAnyPlace(building, gift.count, buffs.GetStaticResourceRatio(gift.key));
    };
    const auto daily = [&](const ResourceKeyPair& made) {
        const Fix rate = change.isOfHall ? Fix::One : buffs.GetResourceProductionRatio(made.key);
        return sign + AmountAtAnyPlace(building, made.count, rate) + perDay;
    };
    BuildingFigures figures;
    AppendFigures(figures.takes, change.costs, [](const auto& cost) { return std::to_string(-cost.count); });
    AppendFigures(figures.takes, change.upkeep, [&](const auto& cost) { return std::to_string(-cost.count) + perDay; });
    figures.brings = DescribeDefence(change.gains, sign);
    AppendFigures(figures.brings, change.gains.daily, daily);
    AppendFigures(figures.brings, change.gains.once, once);
    figures.room = DescribeRoom(texts, change.gains);
    const BuffDescriptions effects(scene, match.Read<MatchTables>().Of(LocalPlayer));
    for (const int id : building.property_config.game_buffs)
        figures.effects += (figures.effects.empty() ? "" : "\n") + effects.GetGameBuffDescriptionById(id);
    return figures;
}
