#pragma once

#include "engine/task/task.h"
#include "online/backend/store_messages.h"

class Scope;

// Opens one of the player's boxes behind the loading window, and shows what it has brought. It goes on when the screen
// that has asked for it closes; what comes after the menu is left is shown at the next visit.
Task<> OpenTreasureBox(Scope& scope, Guid id, OpenTreasureBoxType openType);
