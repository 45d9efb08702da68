#pragma once

#include "engine/task/task.h"
#include "online/backend/store_messages.h"

class Scope;

// Goes on even if the calling screen closes.
Task<> OpenTreasureBox(Scope& scope, Guid id, OpenTreasureBoxType openType);
