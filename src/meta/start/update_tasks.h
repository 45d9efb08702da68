#pragma once

#include "meta/start/game_start_task.h"

// What the server has anew: on a phone the game itself, everywhere its tables and texts. They come after the step that
// asks the server what it lists. While something is downloaded, a DownloadView takes the place of the waiting hints.
GameStartTasks UpdateTasks(Scope& app, Ref<Object> waitingHints);
