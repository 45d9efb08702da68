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

// Counts each player's soldier groups and kinds of towers by tag. Enough of them with the same tag activate buffs.
class Bonds {
public:
    using CountByTag = std::map<std::string, int, std::less<>>;

    explicit Bonds(Scope& match);

    const CountByTag& GetCurrentBondInfo() const { return CountsOf(_setup.localPlayerId); }
    std::vector<const BondTagBuffConfig*> GetBondConfigListByKey(std::string_view tag) const;  // The tag's tiers.
    // The highest tier that the tag reaches with `count` soldier groups and kinds of towers, or null.
    const BondTagBuffConfig* TierAt(std::string_view tag, int count) const;

    // How many of the player's soldier groups and kinds of towers have this tag.
    int GetSameBondTagCount(std::string_view tag, int64_t playerId) const;
    // Counts the owner's soldier groups and kinds of towers for each of the unit's tags. Returns the highest count.
    int GetSameTagCount(const SoldierGroupDao& group) const;
    int GetSameTagCount(const DefenceTowerDao& tower) const;

    // Previews all buffs of a new unit, including those that its tags would activate.
    BuffContainer BuffsOfNewUnit(const FightUnit& unit, const std::vector<int>& ownBuffs) const;

    void OnAddNewBondTag(std::string_view tag, int64_t playerId);

    // Gives the tag and its active buffs to the player's units with the key `target`.
    // Does nothing if they already have an extra tag.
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
