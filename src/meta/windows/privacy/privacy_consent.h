#pragma once

#include "engine/task/task.h"

class Scope;

// Asks for the player's consent if it is needed. False if the game may not go on.
Task<bool> AwaitConsent(Scope& app);
