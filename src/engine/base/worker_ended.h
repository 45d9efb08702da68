#pragma once

#include "engine/base/absent_error.h"

// Thrown by `co_await` when the awaited task has stopped because its owner ended. This is not a failure.
struct WorkerEnded : AbsentError {
    WorkerEnded() : AbsentError("who worked on the task has ended") {}
};
