#pragma once

#include <string>

#include "engine/task/event.h"

// What controls want the player to hear and to read; the game sees to it. The app has one.
struct UiFeedback {
    Event<std::string> sound;    // Its key.
    Event<std::string> refusal;  // Why something cannot be pressed: a text, or the key of one.
};
