#pragma once

#include <string_view>

#include "server/backend/player.h"

// Whether the day of the player's current tasks has begun. Day N begins N days after the first.
bool IsTaskDayOpen(Player& player);

void AdvanceTask(Player& player, std::string_view key, int count);
void AdvanceAchievement(Player& player, std::string_view key, std::string_view target, int count);
