#pragma once

#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/localization.h"

class Match;
class Object;
struct BuildingDao;

// What samples find in the town behind them.

Vector3 MiddleOfTown(Object& screen);
const BuildingDao& HallOf(Object& screen);
void HangOverHall(Object& screen);
Match& RaiseArmy(const Object& panel);  // Two groups and a tower.

// The text of a key, or of a Chinese sentence.
std::string TextOf(Object& screen, std::string_view key, const Localization::Arguments& arguments = {});

// Darkens the picture as a panel's cover does, which belongs to the game's canvas.
void Darken(const Object& panel);

// A run of many levels, between two of them.
const EndlessSavingDao& LongRun();
