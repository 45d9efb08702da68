#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "sim/core/match_setup.h"
#include "sim/units/soldiers/army_records.h"

class ArmyNews;
class BuildingHealthController;
class BuildingModel;
class GameBuffController;
class GameTimer;
class MatchTables;
class Scope;
class SoldierBehaviourSystem;
class SoldierModel;

// Counts each player's units by their tags: match.Need<Bonds>(). Enough units with one tag bring the buffs of a tier.
// Counts only grow.
class Bonds {
public:
    using CountByTag = std::map<std::string, int, std::less<>>;

    explicit Bonds(Scope& match);

    const CountByTag& GetCurrentBondInfo() const { return CountsOf(_setup.localPlayerId); }
    std::vector<const BondTagBuffConfig*> GetBondConfigListByKey(std::string_view tag) const;  // Its tiers.
    // The tier that so many units reach, or null.
    const BondTagBuffConfig* TierAt(std::string_view tag, int count) const;

    // What buffs grow with. Of a unit, the largest among its three tags.
    int GetSameBondTagCount(std::string_view tag, int64_t playerId) const;
    int GetSameTagCount(const SoldierGroupDao& group) const;
    int GetSameTagCount(const DefenceTowerDao& tower) const;

    // What will help a unit as soon as it joins: also the buffs that it brings along, and the tiers that it completes.
    BuffContainer BuffsOfNewUnit(const FightUnit& unit, const std::vector<int>& ownBuffs) const;

    void OnAddNewBondTag(std::string_view tag, int64_t playerId);

    // The player's units of that key get the tag and the active buffs for it, unless they have an extra tag.
    void OnAddExtraBondTag(int64_t playerId, const std::string& target, const std::string& tag);

private:
    const CountByTag& CountsOf(int64_t playerId) const { return _countsByPlayer.at(playerId); }
    int Count(std::string_view tag, int64_t playerId);
    void Recount(const FightUnit& unit);
    int GetSameTagCount(int64_t playerId, std::string_view key, std::string_view tag1, std::string_view tag2) const;
    void HandOutBuffsOfTag(const ExtraBondTagDao& extra);

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const GameTimer& _timer;
    GameBuffController& _buffs;
    SoldierBehaviourSystem& _entities;
    BuildingModel& _buildings;
    BuildingHealthController& _buildingHealth;
    SoldierModel& _model;
    ArmyNews& _news;
    std::map<int64_t, CountByTag> _countsByPlayer;
};
