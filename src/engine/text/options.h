#pragma once

#include <map>
#include <string>
#include <string_view>

// What stands behind a program's name on the command line: pairs of an option and its value, "--seed 3". The usage text
// gives each option a line that begins with two spaces and its name.
class Options {
public:
    // Throws std::invalid_argument with the usage text when something else stands there.
    Options(std::string_view usage, int count, char** arguments);

    bool Has(const std::string& name) const { return _values.contains(name); }
    std::string Text(const std::string& name, const std::string& otherwise = "") const;
    int Number(const std::string& name, int otherwise, int least = 1) const;

private:
    std::map<std::string, std::string> _values;
};
