#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/object/ref.h"
#include "engine/task/task.h"
#include "online/updates/request_result.h"

class Object;
class Scope;

// A step between the splash and the menu. GameStartTaskSystem runs them one after the other.
struct GameStartTask {
    std::string_view key;  // Also shown in GameStartTaskSystem's dialogs.
    std::function<Task<RequestOutcome>()> request;
    std::function<bool()> isFinished = {};  // By default, when the request has succeeded.
    std::function<void()> atEnd = {};
};
using GameStartTasks = std::vector<GameStartTask>;
