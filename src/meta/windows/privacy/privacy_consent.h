#pragma once

#include "engine/task/task.h"

class Scope;

// A step of the start: asks for the player's consent to the current privacy document, if the distribution and the
// platform leave that to the game. False if the game may not go on.
Task<bool> AwaitConsent(Scope& app);
