#pragma once

#include "engine/base/scope.h"
#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// The tables of a match, one set for each player, because cards and difficulty change some rows. All peers have the
// same tables for a player. All sets have the same enemies and waves.
class MatchTables {
public:
    explicit MatchTables(Scope& match);

    // Usage: tables.Of(playerId).Get<SoldierConfig>().Find("gatekeeper_lv1"). The id may be LocalPlayer.
    const Configurator& Of(int64_t playerId) const;

private:
    std::vector<Configurator> _byPlace;  // In the order of the players in the setup.
    const MatchSetup& _setup;
};

// The tables with the changes by the player's cards and difficulty.
Configurator TablesOfPlayer(const Configurator& tables, const LocalPlayerInfo& player);
