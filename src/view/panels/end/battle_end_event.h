#pragma once

#include "online/backend/asset_messages.h"
#include "online/backend/game_end_records.h"

class Scope;

// Sends the analytics the result and the rewards of the scene's match.
void TrackBattleEnd(Scope& scene, const GameEndMessage& match, const GeneralReward& reward);
