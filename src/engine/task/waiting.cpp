/*
 * Awaits the tasks in order; the first failed one ends the loop.
 */
#include "engine/task/waiting.h"

Task<> AllOf(std::vector<Task<>> tasks) {
    for (Task<>& task : tasks) co_await task;
}
