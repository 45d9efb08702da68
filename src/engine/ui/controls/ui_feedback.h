#pragma once

#include <string>

#include "engine/task/event.h"

// The sounds and messages that controls request. The app has one UiFeedback.
struct UiFeedback {
    Event<std::string> sound;    // The key of a sound.
    Event<std::string> refusal;  // Why something cannot be pressed: a text, or the key of one.
};
