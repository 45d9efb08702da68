/*
 * Loads a script into timed lines and plays them in a match. The constructor reads only the timing
 * and keeps the rest as text, which Check and RunOnce parse with ReadScriptAction. Run moves
 * `_next` through the lines in file order, and lines with a period become standing orders for
 * Repeat. Failures during the run are collected, so one failing line does not stop the others.
 */
#include "sim/script/script.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/files/files.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_end.h"
#include "sim/script/script_words.h"

namespace {

// Adding LongestWaitForEnd gives at most 1,000,072,000, which still fits in an int.
constexpr int LatestScriptTick = 1'000'000'000;
constexpr int LongestWaitForEnd = 72'000;

}  // namespace

Script::Script(const std::filesystem::path& path) : _file(path.string()) {
    const std::optional<std::string> content = ReadFile(path);
    if (!content) throw std::runtime_error(_file + " is no file");
    std::istringstream file(*content);
    int number = 0;
    for (std::string text; std::getline(file, text);) {
        // Blank lines and comments are counted too, so the number in a message is the line's place
        // in the file.
        Line line{.number = ++number};
        // Without a `#`, find returns npos and substr keeps the whole line.
        ScriptLine parts(text.substr(0, text.find('#')));
        if (parts.AtEnd()) continue;
        try {
            ReadTiming(parts, line);
        } catch (const std::exception& problem) {
            throw std::runtime_error(Describe(line, fmt::format("a line begins with its tick: {}", problem.what())));
        }
        line.text = parts.Rest();
        _lines.push_back(std::move(line));
    }
    if (_lines.empty()) throw std::runtime_error(_file + " has no line that does or expects anything");
}

// Reads `TICK`, `TICK every PERIOD` or `end`.
void Script::ReadTiming(ScriptLine& parts, Line& line) const {
    line.isAtEnd = parts.Skip("end");
    const bool followsEnd = !_lines.empty() && _lines.back().isAtEnd;
    if (line.isAtEnd) {
        // The first `end` line gets the last tick plus the longest wait, and later ones share it:
        // after a line at tick 100, all of them get 72100. Run ignores this tick, but LastTick
        // returns it.
        line.tick = LastTick() + (followsEnd ? 0 : LongestWaitForEnd);
        return;
    }
    if (followsEnd) throw std::runtime_error("none comes after the end");
    // Ticks may repeat but not decrease. Run depends on this, because it stops at the first line
    // that is not due.
    line.tick = parts.WholeNumber(LastTick(), LatestScriptTick);
    if (parts.Skip("every")) line.period = parts.WholeNumber(1, LatestScriptTick);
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

MatchSetup NewSetupOnMap(const Configurator& tables, int mapId, int cardLevel) {
    const MapConfig* map = tables.Get<MapConfig>().At(mapId);
    if (!map) throw std::invalid_argument(fmt::format("there is no map {}", mapId));
    MatchSetup setup = {.mapId = mapId, .generatorIndex = map->generators.at(0)};
    using enum GameMapType;
    // A map marked both endless and free counts as endless.
    setup.mapType = map->endless ? EndlessMap : map->free_map ? FreeMap : StoryMap;
    setup.players[0].CardList = GetDefaultCards(tables, cardLevel);
    return setup;
}

// Only a line whose whole action is the word counts, so `if ... peace` changes nothing here. The
// line's tick does not matter.
MatchSetup Script::Prepare(MatchSetup setup) const {
    if (std::ranges::count(_lines, "peace", &Line::text) > 0) setup.lesson.enemiesCome = false;
    if (std::ranges::count(_lines, "endless", &Line::text) > 0) setup.mapType = GameMapType::EndlessMap;
    return setup;
}

void Script::Run(int tick, Match& match) {
    // Read once, before any line runs. If a line ends the match, the `end` lines wait for the next
    // call.
    const bool isOver = match.Need<MatchEnd>().IsGameOver();
    while (_next < _lines.size() && (_lines[_next].isAtEnd ? isOver : _lines[_next].tick <= tick))
        RunOnce(_lines[_next++], tick, match);
    // Orders added just above get their first try in the same call. Once the match is over, none
    // is tried. After an erase, the returned iterator already points to the next order.
    for (auto order = _orders.begin(); order != _orders.end() && !isOver;)
        order = Repeat(*order, tick, match) ? order + 1 : _orders.erase(order);
}

void Script::RunOnce(const Line& line, int tick, Match& match) {
    try {
        const ScriptAction action = ReadScriptAction(line.text, match.Need<Configurator>());
        // A repeated line is parsed once and its action kept. Repeat runs it, not this method.
        if (line.period > 0) return _orders.push_back({line, action});
        action(match);
        fmt::print("{:>6}  {}\n", tick, line.text);
    } catch (const std::exception& failure) {
        Fail(line, tick, failure);
    }
}

// Runs the action if it is due at this tick. Returns false to end the repetition.
bool Script::Repeat(const StandingOrder& order, int tick, Match& match) {
    // `30 every 50` is due at ticks 30, 80, 130 and so on.
    if ((tick - order.line.tick) % order.line.period != 0) return true;
    try {
        order.action(match);
        fmt::print("{:>6}  {}\n", tick, order.line.text);
    } catch (const Refused&) {
        // A refusal is normal for a repeated line, which tries again one period later. In RunOnce
        // the same exception counts as a failure.
        return true;
    } catch (const std::exception& failure) {
        Fail(order.line, tick, failure);
        return false;
    }
    return true;
}

void Script::Fail(const Line& line, int tick, const std::exception& failure) {
    _failures.push_back(Describe(line, fmt::format("{}: {}", line.text, failure.what())));
    fmt::print("{:>6}  {}  FAILED: {}\n", tick, line.text, failure.what());
}

std::vector<std::string> Script::Failures() const {
    std::vector<std::string> failures = _failures;
    // Lines still waiting count as a failure, so AllHeld is false until the last line has had its
    // turn. Only the first is described: with 5 lines and `_next` at 3, it reports 2 left.
    if (_next < _lines.size()) {
        const Line& line = _lines[_next];
        const std::string why =
            line.isAtEnd ? "the match is not over" : fmt::format("the match ended before tick {}", line.tick);
        failures.push_back(Describe(line, fmt::format("{}; lines left: {}", why, _lines.size() - _next)));
    }
    return failures;
}

std::string Script::Describe(const Line& line, std::string_view problem) const {
    return fmt::format("{}:{}: {}", _file, line.number, problem);
}
