#pragma once

#include "engine/task/task.h"

class Scope;

// The step of the start that asks for the player's consent, where his distribution and the platform leave it to the
// game. He is asked until he has agreed to the present document. False when the game may not go on.
Task<bool> AwaitConsent(Scope& app);
