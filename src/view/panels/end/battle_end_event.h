#pragma once

#include "online/backend/asset_messages.h"
#include "online/backend/game_end_records.h"

class Scope;

// Tells the analytics how the match of the scene has ended, and what it has brought.
void TrackBattleEnd(Scope& scene, const GameEndMessage& match, const GeneralReward& reward);
