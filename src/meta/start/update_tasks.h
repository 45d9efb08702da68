#pragma once

#include "meta/start/game_start_task.h"

// The steps that fetch updates from the server: on a phone the game itself, everywhere its tables and texts. Run them
// after the step that fetches the server's list. During a download, a DownloadView replaces the waiting hints.
GameStartTasks UpdateTasks(Scope& app, Ref<Object> waitingHints);
