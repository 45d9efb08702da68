/*
 * Builds the choices for the army's next level and judges them afterwards. Outside lessons,
 * GenerateUpgradeContent follows the army's sequence number: even numbers offer units, from the
 * map's predefined lists while they last and then from a random draw, and odd numbers offer buff
 * cards. Both draws collect candidates from the tables and the army's current state, then reduce
 * them to a hand of HandSize. The checks and costs are worked out from the state at the time of
 * the call, so an answer can change after the offer was made.
 */
#include "sim/units/progress/soldier_offers.h"

#include <algorithm>
#include <iterator>
#include <sstream>

#include "engine/random/seeded_random.h"
#include "sim/building/resource_model.h"
#include "sim/data/lookups/map_custom_args.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/units/progress/draw_hand.h"
#include "sim/units/progress/progress_events.h"
#include "sim/units/soldiers/fight_unit_constraints.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

using NewGroupChoice = LevelUpSelectionInfoAddNewSoldierGroupDao;
using NewTowerChoice = LevelUpSelectionInfoAddDefenceTowerDao;
using GroupUpgradeChoice = LevelUpSelectionInfoUpgradeMilitaryDao;
using TowerUpgradeChoice = LevelUpSelectionInfoUpgradeDefenceTowerDao;
using BuffCardChoice = LevelUpSelectionInfoAddInGameBuffDao;

constexpr int PlainHandSize = 3;
// Up to five offers of units and five of cards are tried before the level goes without an offer.
constexpr int MostOfferAttempts = 10;

// "11,3;7" contains two lists.
std::vector<std::vector<int>> ParseGroupLists(const std::string& text) {
    std::vector<std::vector<int>> lists;
    std::istringstream allLists(text);
    for (std::string list; std::getline(allLists, list, ';');) {
        // A part without a valid number still takes a place as an empty list, so the lists after
        // it keep their round.
        std::vector<int>& ids = lists.emplace_back();
        std::istringstream numbers(list);
        for (std::string number; std::getline(numbers, number, ',');) {
            if (int id = 0; TypeParse::TryParse(number, id)) ids.push_back(id);
        }
    }
    return lists;
}

std::vector<LevelUpSelection> GenerateUpgradeContentWithSoldierIdList(const std::vector<int>& configIds) {
    std::vector<LevelUpSelection> selections;
    for (const int id : configIds) selections.emplace_back(NewGroupChoice{{.weight = 1}, id});
    return selections;
}

// Lessons fix the offer by its series number. Numbers other than 0, 1 and 2 give an empty offer.
std::vector<LevelUpSelection> GenerateGuideUpgradeContent(int series) {
    const NewGroupChoice melee = {{.weight = 1}, 11}, ranged = {{.weight = 1}, 3};
    switch (series) {
        case 0:
            return {melee, NewTowerChoice{{.weight = 1}, "trebuchet_0"}, ranged};
        case 1:
            return {melee, NewTowerChoice{{.weight = 1}, "caltrop_0"}, ranged};
        case 2:
            // This 0 is the id of an existing group, not a config id as in the choices above.
            // Without that group, CountLevelsLeft returns 0 and IsValid rejects the choice.
            return {GroupUpgradeChoice{{.weight = 1}, 0}};
        default:
            return {};
    }
}

// `items` must not be empty. The result refers into `items`, so a caller that passes a temporary
// has to copy the element within the same statement.
template <typename T>
const T& PickUniformly(const std::vector<T>& items, SeededRandom& random) {
    return items[size_t(random.Next(0, int(items.size())))];
}

}  // namespace

SoldierOffers::SoldierOffers(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _lesson(match.Need<LessonRules>()),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _buffs(match.Need<GameBuffController>()),
      _stock(match.Need<ResourceModel>()),
      _groups(match.Need<SoldierGroups>()),
      _army(match.Need<SoldierModel>()),
      _predefinedGroups(ParseGroupLists(GetMapCustomArgByKey(match, "gsf"))) {
    // Without the local player both card lists stay empty, and drawn offers of units contain only
    // upgrades.
    if (const LocalPlayerInfo* player = _setup.FindPlayer(_setup.localPlayerId)) ListCards(*player);
    match.Need<EventBus>().Listen<GRAB_SOLDIER_UPGRADE_COST>(*this, [this](GrabSoldierUpgradeCostArg& cost) {
        // If the current level has no row, the argument keeps the values with which it was asked.
        if (const SoldierUpgradeLevelConfig* level = _army.GetCurrentSoldierUpgradeLevelConfig())
            cost = {PairResources(level->res_keys, level->res_counts),
                    PairResources(level->pro_keys, level->pro_counts)};
    });
}

// Takes the hero's cards before the daily pool. If two cards have the same key, the first one
// decides whether the unit counts as owned.
void SoldierOffers::ListCards(const LocalPlayerInfo& player) {
    const HeroConfig* hero = _tables.Get<HeroConfig>().At(player.heroId);
    std::vector<int> itemIds = hero ? hero->card_list : std::vector<int>();
    itemIds.insert(itemIds.end(), player.dailyCardPool.begin(), player.dailyCardPool.end());
    for (const int id : itemIds) {
        const ItemConfig* item = _tables.Get<ItemConfig>().At(id);
        if (!item || !item->IsFightCard()) continue;
        std::vector<UnitCard>& cards = item->type == ItemType::SoldierCard ? _soldierCards : _towerCards;
        if (std::ranges::count(cards, item->detailed_key, &UnitCard::key) == 0)
            cards.push_back({item->detailed_key, player.OwnsCard(id)});
    }
}

std::vector<LevelUpSelection> SoldierOffers::GenerateUpgradeContent(SeededRandom& random) {
    // Returns before the sequence is touched, so a lesson's offers don't use up the normal ones.
    if (_lesson.soldierChoiceSeries != -1) return GenerateGuideUpgradeContent(_lesson.soldierChoiceSeries);
    // This must be a reference: DrawUpgradeContent moves the same number on when it skips offers,
    // and the increment below then counts the offer that is returned.
    int& sequence = _army.Change().sequence;
    // Units come at every second number, so sequence 4 is round 2 and takes the third list. If the
    // map has only two lists, that offer is drawn at random.
    const size_t round = size_t(sequence / 2);
    const bool isPredefined = sequence % 2 == 0 && round < _predefinedGroups.size();
    Selections selections =
        isPredefined ? GenerateUpgradeContentWithSoldierIdList(_predefinedGroups[round]) : DrawUpgradeContent(random);
    ++sequence;
    return selections;
}

// Offers alternate between units and buff cards. Skips an offer if all its choices are locked.
SoldierOffers::Selections SoldierOffers::DrawUpgradeContent(SeededRandom& random) {
    int& sequence = _army.Change().sequence;
    // Each failed attempt moves the sequence on, so the other kind of offer is tried next. For
    // example, if all units are locked at 6, cards are drawn at 7, and the caller leaves the
    // number at 8.
    for (int attempt = 0; attempt < MostOfferAttempts; ++attempt, ++sequence) {
        Selections selections = sequence % 2 == 0 ? DrawUnits(random) : GenerateGameBuffSelectionList(random);
        if (HasOpenChoice(selections)) return selections;
    }
    return {};
}

size_t SoldierOffers::HandSize() const {
    // Buffs may lower the count. A bonus of -5 gives -2, which would become a huge number as
    // size_t without the lower bound of 1.
    return size_t(std::max(1, PlainHandSize + _buffs.GetGlobalBuffData().SoldierSelectionAddCount));
}

bool SoldierOffers::IsValid(const LevelUpSelection& selection) const {
    if (const auto* group = std::get_if<NewGroupChoice>(&selection))
        return _army.HasRoomForUnit() && _tables.Get<SoldierGroupConfig>().At(group->configId);
    if (const auto* tower = std::get_if<NewTowerChoice>(&selection)) {
        return _army.HasRoomForUnit() && _tables.Get<DefenceTowerConfig>().Find(tower->buildingKey) &&
               !_army.GetDefenceTowerDaoByKey(tower->buildingKey);
    }
    if (const auto* card = std::get_if<BuffCardChoice>(&selection)) {
        const InGameBuffConfig* row = _tables.Get<InGameBuffConfig>().At(card->id);
        // The card stays tied to the unit that was drawn with it, so another unit can't make the
        // choice valid.
        return row && _army.HasUnit(card->target) && _army.HasCardLeft(*row, card->target);
    }
    const bool isUpgrade =
        std::holds_alternative<GroupUpgradeChoice>(selection) || std::holds_alternative<TowerUpgradeChoice>(selection);
    // An upgrade is also invalid when its unit no longer exists, because the count is 0 then.
    // Kinds of choices that aren't handled here count as valid.
    return !isUpgrade || CountLevelsLeft(selection) > 0;
}

bool SoldierOffers::IsLocked(const LevelUpSelection& selection) const {
    // With one level left, the upgrade reaches the last level: a unit with 5 levels at level 3 has
    // 5 - 1 - 3 = 1 left. Choices that are no upgrades have 0 left, so the resource can't lock
    // them.
    return !IsActive(selection) || (CountLevelsLeft(selection) == 1 && CountFinalResource() < 1);
}

bool SoldierOffers::HasOpenChoice(const std::vector<LevelUpSelection>& selections) const {
    // An empty list has no open choice, because all_of is true for it. DrawUpgradeContent relies
    // on this to skip empty hands.
    return !std::ranges::all_of(selections, [this](const LevelUpSelection& choice) { return IsLocked(choice); });
}

ResourceCost SoldierOffers::GetCost(const LevelUpSelection& selection) const {
    if (CountLevelsLeft(selection) != 1) return {};
    return {{{_tables.GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY, -1}}};
}

int SoldierOffers::CountFinalResource() const {
    return _stock.GetResourceLeftByKey(_tables.GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY);
}

int SoldierOffers::CountLevelsLeft(const LevelUpSelection& selection) const {
    const auto levelsOf = [](const auto* unit) { return unit ? unit->LevelsLeft() : 0; };
    if (const auto* group = std::get_if<GroupUpgradeChoice>(&selection))
        return levelsOf(_army.GetSoldierGroupById(group->soldier_group_id));
    if (const auto* tower = std::get_if<TowerUpgradeChoice>(&selection))
        return levelsOf(_army.GetDefenceTowerDaoByKey(tower->buildingKey));
    return 0;
}

SoldierOffers::Selections SoldierOffers::DrawUnits(SeededRandom& random) const {
    // Read once, so that groups and towers are judged by the same stock.
    const int finalResourceCount = CountFinalResource();
    Selections units = GetSoldierUpgradeContentSelections(finalResourceCount);
    std::ranges::move(GetDefenceTowerSelections(finalResourceCount), std::back_inserter(units));
    return DrawHand(std::move(units), HandSize(), random);
}

SoldierOffers::Selections SoldierOffers::GetSoldierUpgradeContentSelections(int finalResourceCount) const {
    Selections selections, late;  // `late` has upgrades to a group's last level, if the player can't pay for them.
    const std::vector<const SoldierGroupDao*> groups = _army.GetPlayerSoldierGroupList();
    for (const SoldierGroupDao* group : groups) {
        if (group->IsMaxLevel() || IsDowngraded(group->groupId)) continue;
        // The upgrade stays a candidate although IsLocked will refuse it, but with weight 1 and
        // behind all other candidates.
        if (finalResourceCount < 1 && group->LevelsLeft() == 1)
            late.emplace_back(GroupUpgradeChoice{{.weight = 1}, group->groupId});
        else
            selections.emplace_back(GroupUpgradeChoice{{.weight = group->config->weight}, group->groupId});
    }
    for (const UnitCard& card : _soldierCards) {
        const SoldierGroupConfig* row = _tables.Get<SoldierGroupConfig>().Find(card.key);
        // A group that the player already has is left out here, because the loop above handles it
        // as an upgrade.
        if (row && _army.HasRoomForUnit() && std::ranges::count(groups, row->id, &SoldierGroupDao::config_id) == 0)
            selections.emplace_back(NewGroupChoice{{.weight = row->weight}, row->id, card.isOwned});
    }
    std::ranges::move(late, std::back_inserter(selections));
    return selections;
}

SoldierOffers::Selections SoldierOffers::GetDefenceTowerSelections(int finalResourceCount) const {
    Selections selections, late;  // `late` has upgrades to a tower's last level, if the player can't pay for them.
    for (const DefenceTowerDao* tower : _army.GetPlayerDefenceTowerDaoList()) {
        if (tower->IsMaxLevel() || IsDowngraded(tower->id)) continue;
        if (finalResourceCount < 1 && tower->LevelsLeft() == 1)
            late.emplace_back(TowerUpgradeChoice{{.weight = 1}, tower->key});
        else
            selections.emplace_back(TowerUpgradeChoice{{.weight = tower->config->weight}, tower->key});
    }
    for (const UnitCard& card : _towerCards) {
        const DefenceTowerConfig* row = _tables.Get<DefenceTowerConfig>().Find(card.key);
        if (row && _army.HasRoomForUnit() && !_army.GetDefenceTowerDaoByKey(card.key))
            selections.emplace_back(NewTowerChoice{{.weight = row->weight}, card.key, card.isOwned});
    }
    std::ranges::move(late, std::back_inserter(selections));
    return selections;
}

// One list serves groups and towers. This works because tower ids start at 100, apart from those
// of groups.
bool SoldierOffers::IsDowngraded(int unitId) const {
    return std::ranges::count(_army.Data().downgraded_soldier_group_id_list, unitId) > 0;
}

// Draws the cards first, then a unit and a new tag for each card. Only cards that some unit can
// take become candidates, so the later picks have something to choose from.
SoldierOffers::Selections SoldierOffers::GenerateGameBuffSelectionList(SeededRandom& random) {
    // Has to outlive the loop below, because ListTakers returns pointers into it.
    const std::vector<BuffTarget> targets = ListBuffTargets();
    Selections candidates;
    for (const InGameBuffConfig& card : _tables.Get<InGameBuffConfig>()) {
        if (!ListTakers(card, targets).empty())
            candidates.emplace_back(BuffCardChoice{{.weight = card.weight}, card.id});
    }
    Selections hand = DrawByWeight(candidates, HandSize(), random);
    for (LevelUpSelection& selection : hand) {
        BuffCardChoice& choice = std::get<BuffCardChoice>(selection);
        const InGameBuffConfig& card = *_tables.Get<InGameBuffConfig>().At(choice.id);
        const FightUnitConstraintInfo& target = *PickUniformly(ListTakers(card, targets), random);
        choice.target = target.Key;
        // The list of tags can't be empty, because ListBuffTargets has dropped the units without a
        // new tag.
        choice.extraTag = PickUniformly(ListTagsNewTo(target), random);
    }
    return hand;
}

// Lists the player's units that can get a buff card. Leaves out units that have every tag, because a card may also give
// its unit a new tag.
std::vector<SoldierOffers::BuffTarget> SoldierOffers::ListBuffTargets() {
    std::vector<BuffTarget> targets;
    for (SoldierGroupDao& group : _army.GetSoldierGroupList()) {
        if (group.playerId != _setup.localPlayerId) continue;
        const int addCount = _groups.GetSoldierAddCount(group.playerId, *group.config);
        targets.push_back({ConstraintOf(group, addCount, _tables), group.buffs});
    }
    for (const DefenceTowerDao* tower : _army.GetPlayerDefenceTowerDaoList())
        targets.push_back({ConstraintOf(*tower, _tables), _army.CreateFakeBuffContainer(*tower)});
    std::erase_if(targets, [this](const BuffTarget& target) { return ListTagsNewTo(target.unit).empty(); });
    return targets;
}

std::vector<const FightUnitConstraintInfo*> SoldierOffers::ListTakers(const InGameBuffConfig& card,
                                                                      const std::vector<BuffTarget>& targets) const {
    std::vector<const FightUnitConstraintInfo*> takers;
    for (const BuffTarget& target : targets) {
        if (CanHelp(card, target) && _army.HasCardLeft(card, target.unit.Key)) takers.push_back(&target.unit);
    }
    return takers;
}

bool SoldierOffers::CanHelp(const InGameBuffConfig& card, const BuffTarget& target) const {
    const auto hasUseFor = [&](int id) {
        const GameBuffConfig* buff = _tables.Get<GameBuffConfig>().At(id);
        return buff && target.buffs.HasUseFor(*buff);
    };
    // The unit needs every bit of the card: a unit with 0111 fits a card with 0101, but not one
    // with 1001. A card with 0 fits any unit. One useful buff is enough, even if the card's others
    // do nothing for the unit.
    return (target.unit.Constraint & card.constraint) == card.constraint &&
           std::ranges::any_of(card.buff_list, hasUseFor);
}

std::vector<std::string> SoldierOffers::ListTagsNewTo(const FightUnitConstraintInfo& unit) const {
    std::vector<std::string> tags;
    for (const BondTagBuffConfig& tier : _tables.Get<BondTagBuffConfig>()) {
        // Several rows can share a tag. Adding it once keeps tags with more rows from being picked
        // more often.
        if (tier.tag != unit.Tag1 && tier.tag != unit.Tag2 && std::ranges::count(tags, tier.tag) == 0)
            tags.push_back(tier.tag);
    }
    return tags;
}
