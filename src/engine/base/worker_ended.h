#pragma once

#include "engine/base/absent_error.h"

// Whoever worked on something has ended before it was done, such as the account of a player who signs out. What waits
// for it must not go on, but nothing has failed.
struct WorkerEnded : AbsentError {
    WorkerEnded() : AbsentError("who worked on the task has ended") {}
};
