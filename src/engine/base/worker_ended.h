#pragma once

#include "engine/base/absent_error.h"

// Thrown into code that awaits a task whose owner or event has ended. This is not a failure.
struct WorkerEnded : AbsentError {
    WorkerEnded() : AbsentError("who worked on the task has ended") {}
};
