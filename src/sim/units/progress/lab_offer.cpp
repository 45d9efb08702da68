#include "sim/units/progress/lab_offer.h"

#include <algorithm>
#include <utility>

#include "engine/random/seeded_random.h"
#include "sim/math/math_util.h"
#include "sim/units/progress/lab_model.h"

namespace {

constexpr size_t MostLabSelections = 6;
constexpr int SecondDuplicateInTen = 4;

std::vector<const LabItemConfig*> DrawDiscoveries(const LabModel& lab, SeededRandom& random) {
    return MathUtil::WeightedRandomSelectNoDuplicate(
        lab.GetUnlockableLabItemConfigs(), GameConfigs::MAX_RANDOM_LAB_ITEM_COUNT,
        [](const LabItemConfig* item) { return item->weight; }, [&] { return random.Next(); });
}

// Of two, one may be a card that he lacks, to show him what there is.
std::vector<DuplicateItemInfo> RandomLabUpgradeSelection(std::vector<DuplicateItemInfo> items, size_t count,
                                                         SeededRandom& random) {
    if (count >= items.size()) return items;
    const auto weightOf = [](const DuplicateItemInfo& item) { return item.Config->weight; };
    std::vector<DuplicateItemInfo> drawn;
    if (const auto* any = count > 1 ? MathUtil::WeightedRandomSelectOne(items, weightOf, random.Next()) : nullptr) {
        drawn.push_back(*any);
        items.erase(items.begin() + (any - items.data()));
    }
    std::erase_if(items, [](const DuplicateItemInfo& item) { return !item.Active; });
    for (const DuplicateItemInfo& item : MathUtil::WeightedRandomSelectNoDuplicate(
             items, count - drawn.size(), weightOf, [&] { return random.Next(); }))
        drawn.push_back(item);

    // Not std::shuffle, whose order differs from one library to the next.
    for (int left = int(drawn.size()); left > 1; --left)
        std::swap(drawn[size_t(random.Next(0, left))], drawn[size_t(left - 1)]);
    return drawn;
}

}  // namespace

std::vector<LevelUpSelection> DrawLabSelections(const LabModel& lab, const LevelConfig& level, int headquarterLevel,
                                                SeededRandom& random) {
    std::vector<LevelUpSelection> selections;
    for (const LabItemConfig* item : DrawDiscoveries(lab, random))
        selections.emplace_back(LevelUpSelectionInfoUnlockBuildingDao{{}, item->id});

    const bool offersResources = !level.res_keys.empty();
    const size_t wanted = headquarterLevel != 1 && random.Next(0, 10) < SecondDuplicateInTen ? 2 : 1;
    const size_t count = std::min(wanted, MostLabSelections - offersResources - selections.size());
    for (const DuplicateItemInfo& item : RandomLabUpgradeSelection(lab.GetUnlockableDuplicateItemList(), count, random))
        selections.emplace_back(LevelUpSelectionInfoAddBuildingCountDao{{}, item.Config->building_key, item.Active});

    if (offersResources) {
        std::vector<ResourceKeyPair> resources = PairResources(level.res_keys, level.res_counts);
        std::erase_if(resources, [&](const ResourceKeyPair& gift) { return !lab.IsResourceUnlocked(gift.key); });
        selections.emplace_back(LevelUpSelectionInfoAddResourcesDao{{}, std::move(resources)});
    }
    return selections;
}
