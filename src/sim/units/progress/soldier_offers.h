#pragma once

#include <string>
#include <vector>

#include "engine/base/owner.h"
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

// Draws what the army's next level offers the local player, and tells what it costs: match.Need<SoldierOffers>(). New
// units and their upgrades take turns with buff cards. Other devices never see an offer, only the command of a choice.
class SoldierOffers : public Owner {
public:
    explicit SoldierOffers(Scope& match);

    // A lesson fixes the offers, and a map may fix the first groups. Empty when there is nothing left to offer.
    std::vector<LevelUpSelection> GenerateUpgradeContent(SeededRandom& random);

    // False when the match has overtaken it: the unit is at its last level or has the card, the army is full, a row
    // is gone.
    bool IsValid(const LevelUpSelection& selection) const;

    // A choice is shown, but can't be taken, while the player lacks its card, or the rare resource that a unit's last
    // level costs.
    bool IsLocked(const LevelUpSelection& selection) const;
    bool HasOpenChoice(const std::vector<LevelUpSelection>& selections) const;

    // Beside the army's fee: of the rare resource, for a unit's last level.
    ResourceCost GetCost(const LevelUpSelection& selection) const;

    // How far the unit that it upgrades can still rise. 0 for other choices.
    int CountLevelsLeft(const LevelUpSelection& selection) const;

private:
    using Selections = std::vector<LevelUpSelection>;

    // A card of his hero or of today's pool.
    struct UnitCard {
        std::string key;
        bool isOwned = false;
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
    std::vector<FightUnitConstraintInfo> ListBuffTargets();
    std::vector<FightUnitConstraintInfo> ListTakers(const InGameBuffConfig& card,
                                                    std::vector<FightUnitConstraintInfo> targets) const;
    std::vector<std::string> ListTagsNewTo(const FightUnitConstraintInfo& unit) const;

    const MatchSetup& _setup;
    const LessonRules& _lesson;
    const Configurator& _tables;
    const GameBuffController& _buffs;
    const ResourceModel& _stock;
    const SoldierGroups& _groups;
    SoldierModel& _army;
    const std::vector<std::vector<int>> _predefinedGroups;  // The rows of the map's first offers of units.
    std::vector<UnitCard> _soldierCards, _towerCards;
};
