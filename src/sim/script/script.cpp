#include "sim/script/script.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/files/files.h"
#include "sim/data/configurator.h"
#include "sim/script/script_words.h"

namespace {

constexpr int LatestScriptTick = 1'000'000'000;

}  // namespace

Script::Script(const std::filesystem::path& path) : _file(path.string()) {
    const std::optional<std::string> content = ReadFile(path);
    if (!content) throw std::runtime_error(_file + " is no file");
    std::istringstream file(*content);
    int number = 0;
    for (std::string text; std::getline(file, text);) {
        Line line{.number = ++number};
        ScriptLine parts(text.substr(0, text.find('#')));
        if (parts.AtEnd()) continue;
        try {
            line.tick = parts.WholeNumber(LastTick(), LatestScriptTick);
        } catch (const std::exception& problem) {
            throw std::runtime_error(Describe(line, fmt::format("a line begins with its tick: {}", problem.what())));
        }
        line.text = parts.Rest();
        _lines.push_back(std::move(line));
    }
    if (_lines.empty()) throw std::runtime_error(_file + " has no line that does or expects anything");
}

Script Script::JustStart() {
    Script script;
    script._file = "start";
    script._lines = {{.number = 1, .text = "start"}};
    return script;
}

std::vector<std::string> Script::Check(const Configurator& tables) const {
    std::vector<std::string> problems;
    for (const Line& line : _lines) {
        try {
            ReadScriptAction(line.text, tables);
        } catch (const std::exception& problem) {
            problems.push_back(Describe(line, problem.what()));
        }
    }
    return problems;
}

MatchSetup Script::Prepare(MatchSetup setup) const {
    if (std::ranges::count(_lines, "peace", &Line::text) > 0) setup.lesson.enemiesCome = false;
    return setup;
}

void Script::Run(int tick, Match& match) {
    for (; _next < _lines.size() && _lines[_next].tick <= tick; ++_next) {
        const Line& line = _lines[_next];
        fmt::print("{:>6}  {}", tick, line.text);
        try {
            ReadScriptAction(line.text, match.Need<Configurator>())(match);
            fmt::print("\n");
        } catch (const std::exception& failure) {
            _failures.push_back(Describe(line, fmt::format("{}: {}", line.text, failure.what())));
            fmt::print("  FAILED: {}\n", failure.what());
        }
    }
}

std::vector<std::string> Script::Failures() const {
    std::vector<std::string> failures = _failures;
    if (_next < _lines.size()) {
        const Line& line = _lines[_next];
        failures.push_back(Describe(
            line, fmt::format("the match ended before tick {}; lines left: {}", line.tick, _lines.size() - _next)));
    }
    return failures;
}

std::string Script::Describe(const Line& line, std::string_view problem) const {
    return fmt::format("{}:{}: {}", _file, line.number, problem);
}
