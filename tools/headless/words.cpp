#include "words.h"

#include <fmt/format.h>

#include <functional>
#include <map>
#include <stdexcept>

#include "sim/building/building_events.h"
#include "sim/core/game_timer.h"

namespace {

[[noreturn]] void Refuse(const std::string& reason) { throw std::runtime_error(reason); }

// To add a word, enter it here.
const std::map<std::string, std::function<void(ScriptLine&)>> Words = {
    {"start", [](ScriptLine& line) { line.match.Need<EventBus>().Dispatch<INIT_START_GAME>(); }},
    {"speed",
     [](ScriptLine& line) {
         const int speed = line.WholeNumber();
         if (speed < 1) Refuse("no such speed");
         line.match.Need<GameTimer>().SetTimeScale(speed);
     }},
    {"pause",  // The button: pauses and goes on again.
     [](ScriptLine& line) {
         auto& timer = line.match.Need<GameTimer>();
         timer.IsPause() ? timer.Resume() : timer.Pause();
     }},
    {"save", [](ScriptLine& line) { line.match.Save(); }},
};

// What a script can expect: expect NAME [what the name needs] OPERATOR NUMBER. To add a value, enter it here.
const std::map<std::string, std::function<Fix(ScriptLine&)>> Values = {
    {"time", [](ScriptLine& line) { return line.match.Need<GameTimer>().CurrentTime(); }},
    {"paused", [](ScriptLine& line) { return Fix(line.match.Need<GameTimer>().IsPause()); }},
};

const std::map<std::string, std::function<bool(Fix, Fix)>> Operators = {
    {"=", std::equal_to<Fix>()},    {"<", std::less<Fix>()},           {">", std::greater<Fix>()},
    {"<=", std::less_equal<Fix>()}, {">=", std::greater_equal<Fix>()},
};

template <typename Table>
const auto& Find(const Table& table, const std::string& name) {
    const auto entry = table.find(name);
    if (entry == table.end()) throw std::runtime_error("unknown: " + name);
    return entry->second;
}

void Expect(ScriptLine& line) {
    const Fix value = Find(Values, line.Text())(line);
    const auto& holds = Find(Operators, line.Text());
    if (!holds(value, line.Number())) throw std::runtime_error("it is " + value.ToString());
}

}  // namespace

void RunWord(const std::string& word, ScriptLine& line) { word == "expect" ? Expect(line) : Find(Words, word)(line); }
