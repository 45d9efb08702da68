/*
 * Derives costs, yields and durations from the rows of a building, and decides which buildings a
 * production buff changes. Costs stay negative throughout, as in the table. The yield estimate
 * builds on MostAround, and the build duration on GetRepairDuration. Both impact tests check the
 * building's type first, then its resources.
 */
#include "sim/data/rows/building_rows.h"

#include <algorithm>

#include "sim/core/match_setup.h"

namespace {

bool NamesOneOf(const std::vector<std::string>& keys, const std::vector<ResourceKeyPair>& amounts) {
    return std::ranges::any_of(
        amounts, [&](const ResourceKeyPair& amount) { return std::ranges::find(keys, amount.key) != keys.end(); });
}

}  // namespace

std::vector<ResourceKeyPair> BuildingResourceConfig::RealResourceMinusList(
    const OrderedMap<std::string, Fix>& costRates) const {
    std::vector<ResourceKeyPair> costs = resource_minus_list;
    for (ResourceKeyPair& cost : costs) {
        const Fix* rate = costRates.Find(cost.key);
        // Counts are negative, so std::min keeps a cost of at least one unit. At rate 0.3, a cost
        // of -10 becomes -4, because 0.4 is the lowest rate; a cost of -1 would round to 0 but
        // stays -1. Resources without a rate keep their full cost.
        if (rate) cost.count = std::min(Mathd::RoundToInt(Mathd::Max(Fix(0.4), *rate) * cost.count), -1);
    }
    return costs;
}

std::pair<int, int> BuildingConfig::GetBuildingResourceMinMax() const {
    const auto caught = [&](int tiles) { return Mathd::CeilToInt(production_config.productivity_factor * tiles); };
    if (production_config.nr_catch == "none") return {0, 0};
    // The minimum for soil is one point for each tile of the building's own square, times the
    // factor. For a natural resource it is simply 1, without the factor.
    return {production_config.nr_catch == "productivity" ? caught(width * width) : 1, caught(MostAround())};
}

int BuildingConfig::MostAround() const {
    constexpr int BestSoil = 3;
    const int covered = production_config.cover_width * production_config.cover_width;
    // Soil under the building counts, but a natural resource can't stand there. For width 3 and
    // cover width 5, this gives 25 * 3 = 75 for soil and 25 - 9 = 16 for a resource.
    return production_config.nr_catch == "productivity" ? covered * BestSoil : covered - width * width;
}

Fix BuildingConfig::GetBuildDuration(const LessonRules& lesson, Fix durationRate) const {
    return building_type == BuildingTypeType::ATTACK ? Fix::Zero : GetRepairDuration(lesson, durationRate);
}

Fix BuildingConfig::GetRepairDuration(const LessonRules& lesson, Fix durationRate) const {
    // This case ignores both rates: 60 seconds become 30, whatever `durationRate` is.
    if (lesson.halvesDurations) return Fix(build_duration) * Fix::Half;
    return lesson.buildDurationRate * build_duration * durationRate;
}

// Also counts what the building gives once through `res_config`, which HaveImpactOnDynamicOnly
// leaves out. An empty resource list accepts even a building that produces nothing.
bool BuildingProductionBuffConfig::HaveImpactOn(const BuildingConfig& building) const {
    return Reaches(building) && (limit_resource_list.empty() ||
                                 NamesOneOf(limit_resource_list, building.production_config.production_add_list) ||
                                 NamesOneOf(limit_resource_list, building.res_config.resource_add_list));
}

bool BuildingProductionBuffConfig::HaveImpactOnDynamicOnly(const BuildingConfig& building) const {
    return Reaches(building) && (limit_resource_list.empty() ||
                                 NamesOneOf(limit_resource_list, building.production_config.production_add_list));
}

bool BuildingProductionBuffConfig::Reaches(const BuildingConfig& building) const {
    return limit_building_type_list.empty() ||
           std::ranges::find(limit_building_type_list, building.building_type) != limit_building_type_list.end();
}
