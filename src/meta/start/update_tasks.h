#pragma once

#include "meta/start/game_start_task.h"

// The steps that update the game from the server. Run them after ServiceTasks.
GameStartTasks UpdateTasks(Scope& app, Ref<Object> waitingHints);
