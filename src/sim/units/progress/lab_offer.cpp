/*
 * Puts together one offer in a fixed order: weighted discoveries, then one or two extra buildings,
 * then at most one resources card. All draws use the same generator, so changing their order or
 * number changes the offer that a given seed leads to.
 */
#include "sim/units/progress/lab_offer.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/random/seeded_random.h"
#include "sim/units/progress/draw_hand.h"
#include "sim/units/progress/lab_model.h"

namespace {

constexpr size_t MostLabSelections = 6;
constexpr int SecondDuplicateInTen = 4;

std::vector<LevelUpSelection> ListDiscoveries(const LabModel& lab) {
    std::vector<LevelUpSelection> choices;
    for (const LabItemConfig* item : lab.GetUnlockableLabItemConfigs())
        choices.emplace_back(LevelUpSelectionInfoUnlockBuildingDao{{.weight = item->weight}, item->id});
    return choices;
}

std::vector<LevelUpSelection> ListDuplicates(const LabModel& lab) {
    std::vector<LevelUpSelection> choices;
    // Buildings whose card the player lacks are listed too, with the ownership passed on to the
    // choice.
    for (const auto& [row, isOwned] : lab.GetUnlockableDuplicateItemList())
        choices.emplace_back(
            LevelUpSelectionInfoAddBuildingCountDao{{.weight = row->weight}, row->building_key, isOwned});
    return choices;
}

}  // namespace

std::vector<LevelUpSelection> DrawLabSelections(const LabModel& lab, const LevelConfig& level, int headquarterLevel,
                                                SeededRandom& random) {
    std::vector<LevelUpSelection> selections =
        DrawByWeight(ListDiscoveries(lab), GameConfigs::MAX_RANDOM_LAB_ITEM_COUNT, random);

    const bool offersResources = !level.res_keys.empty();
    // At headquarters level 1, the condition stops early and no random number is used up.
    const size_t wanted = headquarterLevel != 1 && random.Next(0, 10) < SecondDuplicateInTen ? 2 : 1;
    // Keeps a place for the resources card. With 5 discoveries and resources, 6 - 1 - 5 leaves 0
    // buildings. The subtraction is unsigned, so the discoveries and the resources card together
    // must not exceed 6.
    const size_t count = std::min(wanted, MostLabSelections - offersResources - selections.size());
    std::ranges::move(DrawHand(ListDuplicates(lab), count, random), std::back_inserter(selections));

    if (offersResources) {
        std::vector<ResourceKeyPair> resources = PairResources(level.res_keys, level.res_counts);
        // Locked resources are dropped from the card, but the card itself is added even if none
        // remain.
        std::erase_if(resources, [&](const ResourceKeyPair& gift) { return !lab.IsResourceUnlocked(gift.key); });
        selections.emplace_back(LevelUpSelectionInfoAddResourcesDao{{}, std::move(resources)});
    }
    return selections;
}
