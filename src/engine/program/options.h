#pragma once

#include <climits>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A program's command line, checked against its usage text.
// In that text, lines that begin with two spaces, but not with four, declare the options and arguments:
//
//     "  --seed N  ..."     an option with a value
//     "  --night  ..."      an option without a value
//     "  PICTURE  ..."      an argument that must be given, in the order of these lines
//     "  [NAME...]  ..."    any number of further arguments
//
// Any mistake throws std::invalid_argument, which names it.
class Options {
public:
    Options(std::string_view usage, std::span<const std::string> words);

    // `name` is written as in the usage text: "--seed", "PICTURE".
    bool Has(const std::string& name) const { return _values.contains(name); }
    std::string Text(const std::string& name, const std::string& otherwise = "") const;
    int Number(const std::string& name, int otherwise, int least = 1, int most = INT_MAX) const;

    const std::vector<std::string>& FurtherArguments() const { return _furtherArguments; }

private:
    std::map<std::string, std::string> _values;
    std::vector<std::string> _furtherArguments;
};
