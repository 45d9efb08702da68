#pragma once

#include "engine/text/rich_text.h"
#include "sim/core/consts.h"
#include "sim/core/match_setup.h"

// A player's name, escaped for a text with markup. His id if he is not in the match.
inline std::string NameOfPlayer(const MatchSetup& setup, int64_t playerId) {
    const LocalPlayerInfo* player = setup.FindPlayer(playerId);
    return player ? Miscs::EscapeMarkup(player->Name) : std::to_string(playerId);
}

// A player's name in the colour of his team, for texts with markup.
inline std::string ColoredNameOfPlayer(const MatchSetup& setup, int64_t playerId) {
    return Miscs::SetColor(NameOfPlayer(setup, playerId),
                           Consts::GetTeamSpriteColorByTeamId(setup.GetPlayerTeamId(playerId)));
}
