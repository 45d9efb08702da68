#pragma once

#include <string>

// Of the texts from which a Configurator has read its tables. It stands among them, as their only row of this type.
// Looks don't count: no match depends on them.
struct TablesDigest {
    std::string text;
};
