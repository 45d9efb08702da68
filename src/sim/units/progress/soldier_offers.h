#pragma once

#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "sim/buffs/buff_container.h"
#include "sim/data/rows/tableless_rows.h"
#include "sim/units/progress/level_up_content.h"

class Configurator;
class GameBuffController;
class ResourceModel;
class Scope;
class SeededRandom;
class SoldierGroups;
class SoldierModel;
struct InGameBuffConfig;
struct LessonRules;
struct LocalPlayerInfo;
struct MatchSetup;

// Picks the choices for the army's next level: either units or buff cards.
class SoldierOffers : public Owner {
public:
    explicit SoldierOffers(Scope& match);

    // Returns the army's next offer. Empty if there is no choice that the player could take.
    std::vector<LevelUpSelection> GenerateUpgradeContent(SeededRandom& random);

    // Whether the choice is still possible. For example, the army may be full by now.
    bool IsValid(const LevelUpSelection& selection) const;

    // Whether the choice is shown but can't be taken, for lack of a card or the rare resource.
    bool IsLocked(const LevelUpSelection& selection) const;
    bool HasOpenChoice(const std::vector<LevelUpSelection>& selections) const;

    // The cost in addition to the army's fee: 1 rare resource for a unit's last level.
    ResourceCost GetCost(const LevelUpSelection& selection) const;

    // For an upgrade, the number of levels that the unit can still gain. 0 for other choices.
    int CountLevelsLeft(const LevelUpSelection& selection) const;

private:
    using Selections = std::vector<LevelUpSelection>;

    // A card for a new unit, from the hero's list or from the daily pool.
    struct UnitCard {
        std::string key;
        bool isOwned = false;
    };

    // A unit of the player that can get a buff card.
    struct BuffTarget {
        FightUnitConstraintInfo unit;
        BuffContainer buffs;
    };

    void ListCards(const LocalPlayerInfo& player);
    Selections DrawUpgradeContent(SeededRandom& random);
    size_t HandSize() const;
    int CountFinalResource() const;

    Selections DrawUnits(SeededRandom& random) const;
    Selections GetSoldierUpgradeContentSelections(int finalResourceCount) const;
    Selections GetDefenceTowerSelections(int finalResourceCount) const;
    bool IsDowngraded(int unitId) const;

    Selections GenerateGameBuffSelectionList(SeededRandom& random);
    std::vector<BuffTarget> ListBuffTargets();
    std::vector<const FightUnitConstraintInfo*> ListTakers(const InGameBuffConfig& card,
                                                           const std::vector<BuffTarget>& targets) const;
    bool CanHelp(const InGameBuffConfig& card, const BuffTarget& target) const;
    std::vector<std::string> ListTagsNewTo(const FightUnitConstraintInfo& unit) const;

    const MatchSetup& _setup;
    const LessonRules& _lesson;
    const Configurator& _tables;
    const GameBuffController& _buffs;
    const ResourceModel& _stock;
    const SoldierGroups& _groups;
    SoldierModel& _army;
    // The map can set the first offers of units. Each list has the SoldierGroupConfig ids of one offer.
    const std::vector<std::vector<int>> _predefinedGroups;
    std::vector<UnitCard> _soldierCards, _towerCards;
};
