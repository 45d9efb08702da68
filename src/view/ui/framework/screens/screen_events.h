#pragma once

#include "engine/event/event_bus.h"

// These events are raised on the scene's bus.

struct ON_PANEL_SHOW : EventWithout {};

// The player leaves the match for the menu. Some ways from one match to the next raise this event, too.
struct ON_EXIT_GAME : EventWithout {};

// While any screen holds this lock, the menu opens no treasure box by itself. The locks are counted.
struct LOCK_OPEN_TREASURE_BOX : EventWithout {};
struct RELEASE_OPEN_TREASURE_BOX_LOCK : EventWithout {};
