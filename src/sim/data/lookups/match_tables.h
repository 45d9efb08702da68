#pragma once

#include "engine/base/scope.h"
#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// The tables of a match: a set for each player, whose cards and difficulty change some rows. All of it follows from the
// match's setup, so every peer has the same tables for the same player. Enemies and waves are this match's own, and the
// same in all.
class MatchTables {
public:
    explicit MatchTables(Scope& match);

    // tables.Of(playerId).Get<SoldierConfig>().Find("gatekeeper_lv1"). The id may be LocalPlayer.
    const Configurator& Of(int64_t playerId) const;

private:
    std::vector<Configurator> _byPlace;  // As the setup lists the players.
    const MatchSetup& _setup;
};

// The tables as they are for one player.
Configurator TablesOfPlayer(const Configurator& tables, const LocalPlayerInfo& player);
