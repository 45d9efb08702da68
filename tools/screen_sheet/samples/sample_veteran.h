#pragma once

#include "engine/base/scope.h"

// Turns a player with the data of SamplePlayer::Rich into SamplePlayer::Veteran.
void SpendAYear(Scope& app);
