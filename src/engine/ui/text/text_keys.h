#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/event.h"

// The port through which labels get the texts of their keys. The app has one; the game plugs its texts in.
struct TextKeys {
    using Arguments = std::vector<std::string>;

    std::function<std::string(std::string_view key, const Arguments& arguments)> lookUp =
        [](std::string_view key, const Arguments&) { return std::string(key); };

    Event<> languageChanged;
};
