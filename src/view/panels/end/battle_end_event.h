#pragma once

#include "online/backend/asset_messages.h"
#include "online/backend/game_end_records.h"

class Scope;

// Reports the result and the rewards of the scene's match to the analytics.
void TrackBattleEnd(Scope& scene, const GameEndMessage& match, const GeneralReward& reward);
