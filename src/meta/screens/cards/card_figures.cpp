/*
 * Works out the texts that describe a card, or what an upgrade changes about it. Both public
 * functions first make their own copy of the tables, in which the card's level and the player's
 * difficulty are already applied, and then read the rows from that copy. Fight cards are described
 * through UnitValues, other cards through the yields of their building. For an upgrade this is
 * done with two copies, one for each level, and the results are compared.
 */
#include "meta/screens/cards/card_figures.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cstdlib>

#include "engine/text/numbers.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/units/soldiers/army_records.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/building_gains.h"
#include "view/texts/descriptions.h"
#include "view/texts/unit_attributes.h"
#include "view/texts/value_texts.h"
#include "view/ui/widgets/items/item_texts.h"

namespace {

using LineType = PresetCardDetailItem::ItemType;

// A copy of the tables, changed by this card and by the player's highest difficulty.
Configurator TablesWith(Scope& scope, const CardItemData& card) {
    const auto* difficulties = PlayerScope(scope).Find<DifficultyManager>();
    // This player owns nothing but the card, so no other card changes the tables. Without a
    // DifficultyManager the difficulty counts as 0.
    const LocalPlayerInfo player = {.CardList = {card},
                                    .highestDifficulty = difficulties ? difficulties->GetCurrentMaxDifficulty() : 0};
    return TablesOfPlayer(scope.Need<Configurator>(), player);
}

// Soldiers and towers

UnitValues SoldierValues(const Configurator& tables, const std::string& key) {
    // The key must have a group and a soldier of level 0, because the results of Find are used
    // unchecked. The group's list of counts must not be empty.
    const SoldierGroupConfig& group = *tables.Get<SoldierGroupConfig>().Find(key);
    return ValuesOf(*tables.Get<SoldierConfig>().Find(KeyAtLevel(key, 0)), group.soldier_count_list.front(), tables);
}

UnitValues TowerValues(const Configurator& tables, const std::string& key) {
    // Only the weapon has a level in its key. The building and the tower are found by the plain
    // key.
    const BuildingWeaponConfig& weapon = *tables.Get<BuildingWeaponConfig>().Find(KeyAtLevel(key, 0));
    UnitValues values = ValuesOf(weapon, *tables.Get<BuildingConfig>().Find(key), tables);
    values.towerCount = tables.Get<DefenceTowerConfig>().Find(key)->count_list.front();
    return values;
}

// Treats a fight card that is no soldier card as a tower. BuffsOfUnit makes the same choice, so a
// new kind of fight card would need a branch in both.
UnitValues UnitValuesOf(const Configurator& tables, const ItemConfig& card) {
    return card.type == ItemType::SoldierCard ? SoldierValues(tables, card.detailed_key)
                                              : TowerValues(tables, card.detailed_key);
}

// The result refers to a row in `tables`, so it must not be used after that copy is gone.
const std::vector<int>& BuffsOfUnit(const Configurator& tables, const ItemConfig& card) {
    const std::string key = KeyAtLevel(card.detailed_key, 0);
    return card.type == ItemType::SoldierCard ? tables.Get<SoldierConfig>().Find(key)->buffs
                                              : tables.Get<BuildingWeaponConfig>().Find(key)->buffs;
}

std::vector<CardFigures::Line> ToLines(const std::vector<AttributeText>& texts) {
    std::vector<CardFigures::Line> lines;
    for (const auto& [key, text] : texts) lines.push_back({std::string(key), text});
    return lines;
}

// Buildings

struct Yield {
    // Points into the tables or at a literal, so a Yield must not outlive the tables it was made
    // from. The finished lines therefore store their own strings.
    std::string_view key;
    int amount = 0;
    LineType type = LineType::ResProvide;
    bool isDaily = false;
};

// The order in which entries are added matters, because DescribeBuildingChange pairs the entries
// of two lists by their place.
std::vector<Yield> YieldsOf(const Configurator& tables, const BuildingConfig& building) {
    std::vector<Yield> yields;
    const auto add = [&](const std::vector<ResourceKeyPair>& resources, bool isDaily) {
        // The sign moves into the type: a count of -3 becomes a cost of 3, so amounts from these
        // lists are not negative.
        for (const auto& [key, count] : resources)
            yields.push_back({key, std::abs(count), count < 0 ? LineType::ResCost : LineType::ResProvide, isDaily});
    };
    add(building.res_config.resource_modification_list, false);
    add(building.production_config.resource_production_list, true);
    // Experience can appear twice: here as a plain amount, and below as a lab's daily one.
    if (building.property_config.gain_exp > 0) yields.push_back({"exp", building.property_config.gain_exp});
    if (const LabConfig* lab = tables.Get<LabConfig>().Find(building.key))
        yields.push_back({"exp", lab->speed, LineType::ResProvide, true});
    // Only added capacity is listed; zero and negative changes are left out.
    for (const auto& [key, count] : building.cap_config.capacity_modification_list)
        if (count > 0) yields.push_back({key, count, LineType::ResStorage});
    return yields;
}

std::string AmountText(const Localization& texts, const BuildingConfig& building, const Yield& yield) {
    // Costs and storage are shown as plain numbers; only what the building provides is worded with
    // regard to its place.
    const bool mayDependOnPlace = yield.type == LineType::ResProvide;
    return (mayDependOnPlace ? AmountAtAnyPlace(building, yield.amount) : std::to_string(yield.amount)) +
           (yield.isDaily ? texts.GetLocalizedStr("basic_per_day") : "");
}

std::vector<CardFigures::Line> DescribeBuilding(const Localization& texts, const Configurator& tables,
                                                const BuildingConfig& building) {
    std::vector<CardFigures::Line> lines;
    for (const Yield& yield : YieldsOf(tables, building))
        lines.push_back({std::string(yield.key), AmountText(texts, building, yield), yield.type});
    return lines;
}

// Lists changed costs first, then yields, then storage.
std::vector<CardFigures::Line> DescribeBuildingChange(const Localization& texts, const Configurator& tablesBefore,
                                                      const Configurator& tables, const std::string& key) {
    const BuildingConfig& building = *tables.Get<BuildingConfig>().Find(key);
    const std::vector<Yield> yields = YieldsOf(tables, building),
                             yieldsBefore = YieldsOf(tablesBefore, *tablesBefore.Get<BuildingConfig>().Find(key));
    std::vector<CardFigures::Line> lines;
    // Compares entry by entry and stops at the end of the shorter list. This needs both levels to
    // list the same yields in the same order, with only the amounts changed.
    for (size_t place = 0; place < std::min(yields.size(), yieldsBefore.size()); ++place) {
        const Yield &before = yieldsBefore[place], &after = yields[place];
        if (before.amount == after.amount) continue;
        // More is better, except for costs. A yield from 5 to 8 gives true == true and a cost from
        // 5 to 3 gives false == false, both better; a cost from 3 to 5 gives true == false, which
        // is worse.
        const bool isBetter = (after.amount > before.amount) == (after.type != LineType::ResCost);
        const auto compare = isBetter ? Miscs::SetComparePositiveFormat : Miscs::SetCompareNegativeFormat;
        lines.push_back({std::string(after.key),
                         compare(AmountText(texts, building, before), AmountText(texts, building, after)), after.type});
    }
    // Relies on the order of the enum's values. A stable sort keeps lines of the same type in the
    // order of the tables.
    std::ranges::stable_sort(lines, {}, &CardFigures::Line::type);
    return lines;
}

// Buffs

std::string DescribeBuffs(Scope& scope, const Configurator& tables, const std::vector<int>& gameBuffs,
                          const std::vector<int>& buildingBuffs = {}) {
    std::vector<std::string> lines;
    // Buffs of buildings come first, and each id must have a row. Without any buffs the result is
    // an empty text.
    for (const int id : buildingBuffs) {
        const auto& buff = *tables.Get<BuildingProductionBuffConfig>().At(id);
        lines.push_back(Descriptions(scope).GetBuildingProductionBuffDescriptionFromBuff(buff, 1));
    }
    // Gets the changed tables as well as the scope, so the description can use the values at the
    // card's level.
    for (const int id : gameBuffs) lines.push_back(BuffDescriptions(scope, tables).GetGameBuffDescriptionById(id));
    return fmt::format("{}", fmt::join(lines, "\n"));
}

std::string DescribeBuffs(Scope& scope, const Configurator& tables, const BuildingConfig& building) {
    return DescribeBuffs(scope, tables, building.property_config.game_buffs, building.property_config.building_buffs);
}

}  // namespace

CardFigures GetCardFigures(Scope& scope, const CardItemData& card) {
    // Must live until the result is built, because the rows used below are pointers into this
    // copy.
    const Configurator tables = TablesWith(scope, card);
    const auto& texts = scope.Need<Localization>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(card.ItemId);
    // An unknown id, or an item that is no card, gives empty figures instead of an error.
    if (!item || !item->IsCard()) return {};
    if (item->IsFightCard())
        return {ToLines(DescribeCard(UnitValuesOf(tables, *item), texts)),
                DescribeBuffs(scope, tables, BuffsOfUnit(tables, *item))};
    const BuildingConfig& building = *tables.Get<BuildingConfig>().Find(BuildingOfCard(tables, *item));
    return {DescribeBuilding(texts, tables, building), DescribeBuffs(scope, tables, building)};
}

CardFigures GetCardChanges(Scope& scope, const CardItemData& card, int levelBefore) {
    const Configurator tables = TablesWith(scope, card);
    // Differs from the other copy only in the card's level. The player's difficulty is the same in
    // both, so it is not shown as a change.
    const Configurator tablesBefore = TablesWith(scope, {card.ItemId, levelBefore});
    const ItemConfig* item = tables.Get<ItemConfig>().At(card.ItemId);
    if (!item || !item->IsCard()) return {};
    // For a fight card the text about buffs stays empty. A building gets its buffs at the new
    // level, even if they are the same as before.
    if (item->IsFightCard())
        return {ToLines(DescribeCardUpgrade(UnitValuesOf(tablesBefore, *item), UnitValuesOf(tables, *item))), {}};
    // The key is read from the new tables but used for both, so the building needs a row in each.
    const std::string key = BuildingOfCard(tables, *item);
    return {DescribeBuildingChange(scope.Need<Localization>(), tablesBefore, tables, key),
            DescribeBuffs(scope, tables, *tables.Get<BuildingConfig>().Find(key))};
}
