#pragma once

#include "engine/event/event_bus.h"

// The player starts a new town: its ruined headquarters is to be rebuilt, and the time begins to pass.
struct INIT_START_GAME : EventWithout {};
