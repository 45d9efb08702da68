#pragma once

#include "meta/start/game_start_task.h"

// Fetch what the server has newer: on a phone the game itself, everywhere its tables and texts. They come after the
// step that asks the server what it lists. During a download a DownloadView takes the place of the waiting hints.
GameStartTasks UpdateTasks(Scope& app, Ref<Object> waitingHints);
