#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/event.h"

// Finds the texts of labels by their keys. The game sets `lookUp`. The app has one TextKeys.
struct TextKeys {
    using Arguments = std::vector<std::string>;

    std::function<std::string(std::string_view key, const Arguments& arguments)> lookUp =
        [](std::string_view key, const Arguments&) { return std::string(key); };

    Event<> languageChanged;
};
