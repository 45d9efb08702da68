#pragma once

#include <string_view>

#include "server/backend/player.h"

// Whether the day whose tasks the player sees has come. A day opens after another, counted from his first.
bool IsTaskDayOpen(Player& player);

void AdvanceTask(Player& player, std::string_view key, int count);
void AdvanceAchievement(Player& player, std::string_view key, std::string_view target, int count);
