#pragma once

#include "meta/start/game_start_task.h"

// The steps that update the game from the server: on a phone the game itself, everywhere its tables and texts. Run them
// after ServiceTasks, which fetch the server's list of files. During a download, a DownloadView replaces the waiting
// hints.
GameStartTasks UpdateTasks(Scope& app, Ref<Object> waitingHints);
