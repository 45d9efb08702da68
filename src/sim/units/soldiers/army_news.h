/*
 * Gives the code that changes units one place to report to, so that it needn't know who is
 * interested. Callers report for any player, and the methods themselves decide what only the local
 * player should notice.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "sim/core/cues.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/army_records.h"

class Localization;
class MapController;
class Scope;
struct MatchSetup;

// Reports changes of units to the match, the screen, the account and analytics.
class ArmyNews {
public:
    explicit ArmyNews(Scope& match);

    void OnGroupAdded(const SoldierGroupDao& group, const SoldierConfig& soldiers);
    // Takes no group, because the event has no argument and is raised whoever owns the group.
    void OnGroupLevelChanged() { Announce<ON_SOLDIER_GROUP_LEVEL_CHANGED>(); }
    void OnGroupUpgraded(const SoldierGroupDao& group, const SoldierConfig& soldiers, bool fromBuff);

    void OnTowerAdded(const DefenceTowerDao& tower);
    void OnTowerLevelChanged(const DefenceTowerDao& tower);
    void OnTowerUpgraded(const DefenceTowerDao& tower);
    void PlayVoice(const DefenceTowerDao& tower);

    void OnBondTier(std::string_view tag, int64_t playerId, bool isFirst);
    void OnInGameBuff(const InGameBuffDao& card);
    void OnUnitLimit(int64_t playerId);

private:
    // Raises the event in the match first and then as a cue. It suits only events without an
    // argument, so OnTowerLevelChanged makes both calls itself.
    template <typename Event>
    void Announce() {
        _events.Dispatch<Event>();
        _cues.Tell<Event>();
    }
    Vector3d Center() const;
    void Achieve(std::string_view key, std::string_view target);
    void AdvanceTask(std::string_view key);

    const MatchSetup& _setup;
    const Localization& _texts;
    const MapController& _map;
    const EventBus& _events;
    Cues& _cues;
};
