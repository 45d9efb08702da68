#pragma once

#include "engine/base/absent_error.h"

// Thrown into code that awaits a task whose owner has ended. That code must not go on, but nothing has failed.
struct WorkerEnded : AbsentError {
    WorkerEnded() : AbsentError("who worked on the task has ended") {}
};
