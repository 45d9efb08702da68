#pragma once

#include "engine/base/scope.h"
#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// Each player has his own tables, because cards and difficulty change some rows.
class MatchTables {
public:
    explicit MatchTables(Scope& match);

    // Usage: tables.Of(playerId).Get<SoldierConfig>().Find("gatekeeper_lv1"). The id may be LocalPlayer.
    const Configurator& Of(int64_t playerId) const;

private:
    std::vector<Configurator> _byPlace;  // In the order of the players in the setup.
    const MatchSetup& _setup;
};

// A copy of the tables, changed by the player's cards and by his `highestDifficulty`.
Configurator TablesOfPlayer(const Configurator& tables, const LocalPlayerInfo& player);
