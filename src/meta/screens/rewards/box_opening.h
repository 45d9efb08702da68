#pragma once

#include "engine/task/task.h"
#include "online/backend/store_messages.h"

class Scope;

// Goes on even if the calling screen closes. If the player has left the menu, the contents are shown at his next visit.
Task<> OpenTreasureBox(Scope& scope, Guid id, OpenTreasureBoxType openType);
