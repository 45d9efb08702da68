#include "view/texts/store_room.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/match/match_view.h"
#include "view/texts/descriptions.h"

// Lists what would store more of the resource: each building's first level that can store it, and the hall's next
// level.
std::string DescribeMoreRoom(const Scope& scene, std::string_view resource) {
    const auto& match = scene.Need<MatchView>();
    const auto& texts = scene.Need<Localization>();
    const Configurator& tables = match.Read<MatchTables>().Of(LocalPlayer);
    const auto stores = [&](const BuildingConfig& building) {
        return std::ranges::count(building.cap_config.capacity_modification_list, resource, &ResourceKeyPair::key) > 0;
    };
    const BuildingDao* hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    std::vector<std::string> names;
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        const BuildingConfig* before = GetLevelBefore(tables, building);
        const bool isOffered = building.building_type == BuildingTypeType::HEADQUARTER
                                   ? hall && hall->config->next == building.id
                                   : !before || !stores(*before);
        if (isOffered && stores(building)) names.insert(names.begin(), texts.GetBuildingNameByKey(building.key));
    }
    return names.empty() ? ""
                         : texts.GetLocalizedStr("resource_more_room", {fmt::format("{}", fmt::join(names, " · "))});
}

std::string DescribeTooSmallStore(const Scope& scene, const std::vector<ResourceKeyPair>& costs) {
    const auto& stock = scene.Need<MatchView>().Read<ResourceModel>();
    const auto& texts = scene.Need<Localization>();
    for (const auto& [key, count] : costs) {
        const int overdraft = stock.GetResourceLeftByKey(key) - stock.GetResourceLeftByKey(key, false);
        const int capacity = stock.GetResourceCapacity(key);
        if (-count <= capacity + overdraft) continue;
        const std::string most = texts.GetLocalizedStr(
            "label_resource_count", {std::to_string(capacity), Descriptions(scene).GetResourceNameWithIconByKey(key)});
        return texts.GetLocalizedStr("resource_store_too_small", {most}) + DescribeMoreRoom(scene, key);
    }
    return "";
}
