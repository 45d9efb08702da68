#pragma once

#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/localization.h"

class Match;
class Object;
struct BuildingDao;

// Helpers for the samples.

Vector3 MiddleOfTown(Object& screen);
const BuildingDao& HallOf(Object& screen);
void HangOverHall(Object& screen);
Match& RaiseArmy(const Object& panel);  // Adds two groups of soldiers and a tower, if there is no army yet.

// Translates a key, or a Chinese sentence.
std::string TextOf(Object& screen, std::string_view key, const Localization::Arguments& arguments = {});

// Adds a dark cover behind a panel. In the game, the cover belongs to the canvas.
void Darken(const Object& panel);

const EndlessSavingDao& LongRun();
