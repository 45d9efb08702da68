#include "sim/script/script_words.h"

#include <functional>
#include <map>

#include "sim/building/building_events.h"
#include "sim/core/game_timer.h"
#include "sim/script/town_words.h"

namespace {

// To add a word, enter it here.
const std::map<std::string, std::function<void(ScriptLine&)>> Words = {
    {"start", [](ScriptLine& line) { line.match.Need<EventBus>().Dispatch<INIT_START_GAME>(); }},
    {"speed",
     [](ScriptLine& line) {
         const int speed = line.WholeNumber();
         if (speed < 1) throw Refused("no such speed");
         line.match.Need<GameTimer>().SetTimeScale(speed);
     }},
    {"pause",  // The button: pauses and goes on again.
     [](ScriptLine& line) {
         auto& timer = line.match.Need<GameTimer>();
         timer.IsPause() ? timer.Resume() : timer.Pause();
     }},
    {"save", [](ScriptLine& line) { line.match.Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE>(); }},
    {"build", TownWords::Build},
    {"wall", TownWords::Wall},
    {"upgrade", TownWords::Upgrade},
    {"upgrade_all", TownWords::UpgradeAll},
    {"repair", TownWords::Repair},
    {"remove", TownWords::Remove},
    {"explore", TownWords::Explore},
    {"hit", TownWords::Hit},
};

// What a script can expect: expect NAME [what the name needs] OPERATOR NUMBER. To add a value, enter it here.
const std::map<std::string, std::function<Fix(ScriptLine&)>> Values = {
    {"time", [](ScriptLine& line) { return line.match.Need<GameTimer>().CurrentTime(); }},
    {"paused", [](ScriptLine& line) { return Fix(line.match.Need<GameTimer>().IsPause()); }},
    {"buildings", TownWords::CountBuildings},
    {"stock", TownWords::Stock},
    {"production", TownWords::Production},
    {"unlocked", TownWords::CountUnlockedTiles},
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

// expect refused WORD [what the word needs]
void ExpectRefusal(ScriptLine& line) {
    try {
        RunWord(line.Text(), line);
    } catch (const Refused&) {
        return;
    }
    throw std::runtime_error("nobody refused it");
}

void Expect(ScriptLine& line) {
    const std::string name = line.Text();
    if (name == "refused") return ExpectRefusal(line);
    const Fix value = Find(Values, name)(line);
    const auto& holds = Find(Operators, line.Text());
    if (!holds(value, line.Number())) throw std::runtime_error("it is " + value.ToString());
}

}  // namespace

std::string ScriptLine::Text() {
    std::string text;
    if (!(_rest >> text)) throw std::runtime_error("something is missing");
    return text;
}

Fix ScriptLine::Number() {
    const std::string text = Text();
    const std::optional<Fix> number = Fix::Parse(text);
    if (!number) throw std::runtime_error("no number: " + text);
    return *number;
}

void RunWord(const std::string& word, ScriptLine& line) { word == "expect" ? Expect(line) : Find(Words, word)(line); }
