#include "sim/script/script.h"

#include <fmt/format.h>

#include <fstream>
#include <stdexcept>

#include "sim/script/script_words.h"

Script::Script(const std::filesystem::path& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot read " + path.string());
    int number = 0;
    for (std::string text; std::getline(file, text);) {
        ++number;
        std::istringstream parts(text.substr(0, text.find('#')));
        if ((parts >> std::ws).eof()) continue;
        Line line;
        if (!(parts >> line.tick >> line.word) || line.tick < LastTick()) {
            throw std::runtime_error(
                fmt::format("{}:{}: a tick, not before the last one, and a word", path.string(), number));
        }
        std::getline(parts >> std::ws, line.rest);
        _lines.push_back(std::move(line));
    }
}

Script Script::JustStart() {
    Script script;
    script._lines = {{0, "start", ""}};
    return script;
}

void Script::Run(int tick, Match& match) {
    for (; _next < _lines.size() && _lines[_next].tick <= tick; ++_next) {
        const Line& line = _lines[_next];
        fmt::print("{:>6}  {} {}", tick, line.word, line.rest);
        try {
            ScriptLine running(match, line.rest);
            RunWord(line.word, running);
            fmt::print("\n");
        } catch (const std::exception& failure) {
            ++_failures;
            fmt::print("  FAILED: {}\n", failure.what());
        }
    }
}
