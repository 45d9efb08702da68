#include "sim/core/consts.h"

#include "sim/core/match_setup.h"

Color Consts::GetTeamColorByTeamId(int teamId, int64_t playerId, const MatchSetup& setup) {
    if (!setup.IsSelf(playerId)) return {0, 0, 0};
    return size_t(teamId) < TeamColors.size() ? TeamColors[size_t(teamId)] : DefaultTeamColor;
}

Color Consts::GetTeamSpriteColorByTeamId(int teamId) {
    return size_t(teamId) < TeamSpriteColors.size() ? TeamSpriteColors[size_t(teamId)] : DefaultTeamColor;
}
