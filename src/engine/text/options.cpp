/*
 * Reads the command line once into a map that the lookups then search; a value stays text until
 * Number parses it.
 */
#include "engine/text/options.h"

#include <algorithm>
#include <stdexcept>

Options::Options(std::string_view usage, int count, char** arguments) {
    for (int place = 1; place < count; place += 2) {
        const std::string name = arguments[place];
        // The line break and the space around the name demand a whole name, so "--se" is not found
        // through "--seed".
        const bool isKnown = usage.find("\n  " + name + " ") != usage.npos;
        if (!isKnown || place + 1 == count) throw std::invalid_argument(std::string(usage));
        _values[name] = arguments[place + 1];
    }
}

std::string Options::Text(const std::string& name, const std::string& otherwise) const {
    return Has(name) ? _values.at(name) : otherwise;
}

int Options::Number(const std::string& name, int otherwise, int least) const {
    if (!Has(name)) return otherwise;
    try {
        return std::max(std::stoi(_values.at(name)), least);
    } catch (const std::exception&) {
        throw std::invalid_argument(name + " needs a number");
    }
}
