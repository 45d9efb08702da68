/*
 * Turns the text of a script's action into a function that acts in a match. The first word selects
 * a reader in Words, which takes its own arguments from the line. `if` and `expect` combine
 * entries of Values and Operators, and can read a further word through ReadWord, so words can
 * nest. Mistakes in the text throw while it is read. The finished action throws Refused or another
 * exception when it runs, and Script treats the two differently for repeated lines.
 */
#include "sim/script/script_words.h"

#include <fmt/ranges.h>

#include <map>
#include <ranges>

#include "sim/building/building_events.h"
#include "sim/core/game_timer.h"
#include "sim/match/match.h"
#include "sim/match/match_end.h"
#include "sim/script/army_words.h"
#include "sim/script/defence_words.h"
#include "sim/script/progress_words.h"
#include "sim/script/town_words.h"

namespace {

constexpr int FastestScriptSpeed = 100;

// A reader must take exactly its own arguments. Whatever it leaves is read as the next part of the
// sentence or rejected as too much.
template <typename Result>
using ScriptReaders = std::map<std::string, std::function<Result(ScriptLine&, const Configurator&)>>;

// Declared ahead because Words refers to these two, and they look up words in it themselves.
ScriptAction ReadExpectation(ScriptLine& line, const Configurator& tables);
ScriptAction ReadConditional(ScriptLine& line, const Configurator& tables);

// For words without arguments.
auto WordAlone(auto meaning) {
    return [meaning](ScriptLine&, const Configurator&) { return meaning; };
}

ScriptAction ReadSpeed(ScriptLine& line, const Configurator&) {
    // The speed is read when the action is created, not when it runs, so `speed 0` or `speed 101`
    // is found without a match.
    return [speed = line.WholeNumber(1, FastestScriptSpeed)](Match& match) {
        match.Need<GameTimer>().SetTimeScale(speed);
    };
}

// A toggle: a second `pause` lets the time run again.
void PressPause(Match& match) {
    auto& timer = match.Need<GameTimer>();
    timer.IsPause() ? timer.Resume() : timer.Pause();
}

// `peace` and `endless` take effect in Script::Prepare. During the match, these words only check the setup.
void CheckPeace(Match& match) {
    if (match.Need<LessonRules>().enemiesCome) throw std::runtime_error("this match was begun with enemies");
}

void CheckEndless(Match& match) {
    if (match.Need<MatchSetup>().mapType != GameMapType::EndlessMap)
        throw std::runtime_error("this match was not begun as an endless one");
}

// Gives 0 for both `won` and `lost` while the match goes on, so `won = 0` alone does not mean a
// defeat.
Fix HasEnded(const Match& match, bool won) {
    return Fix(match.Need<MatchEnd>().IsGameOver() && match.Need<MatchEnd>().IsGameWin() == won);
}

// To add a word or a value, add it here and to content/scripts/README.md.
const ScriptReaders<ScriptAction> Words = {
    {"start", WordAlone([](Match& match) { match.Need<EventBus>().Dispatch<INIT_START_GAME>(); })},
    {"peace", WordAlone(CheckPeace)},
    {"endless", WordAlone(CheckEndless)},
    {"speed", ReadSpeed},
    {"pause", WordAlone(PressPause)},
    {"save", WordAlone([](Match& match) { match.Need<EventBus>().Dispatch<ASYNC_WRITE_SAVE>(); })},
    {"build", TownWords::Build},
    {"wall", TownWords::Wall},
    {"upgrade", TownWords::Upgrade},
    {"upgrade_all", TownWords::UpgradeAll},
    {"improve", TownWords::Improve},
    {"repair", TownWords::Repair},
    {"remove", TownWords::Remove},
    {"explore", WordAlone(TownWords::Explore)},
    {"recruit", ArmyWords::Recruit},
    {"train", ArmyWords::Train},
    {"unlock", ArmyWords::Unlock},
    {"promote", ArmyWords::Promote},
    {"research", ProgressWords::Research},
    {"level_up", WordAlone(ProgressWords::LevelUp)},
    {"choose", ProgressWords::Choose},
    {"fortify", DefenceWords::Fortify},
    {"barricade", DefenceWords::Barricade},
    {"rally", DefenceWords::Rally},
    {"bargain", WordAlone(DefenceWords::Bargain)},
    {"hit", TownWords::Hit},
    {"if", ReadConditional},
    {"expect", ReadExpectation},
};

// Yes-or-no values are given as 1 or 0, so that scripts can compare them like numbers.
const ScriptReaders<ScriptValue> Values = {
    {"time", WordAlone([](const Match& match) { return match.Need<GameTimer>().CurrentTime(); })},
    {"paused", WordAlone([](const Match& match) { return Fix(match.Need<GameTimer>().IsPause()); })},
    {"won", WordAlone([](const Match& match) { return HasEnded(match, true); })},
    {"lost", WordAlone([](const Match& match) { return HasEnded(match, false); })},
    {"level", WordAlone(ProgressWords::Level)},
    {"exp", WordAlone(ProgressWords::Exp)},
    {"buildings", TownWords::CountBuildings},
    {"owned", TownWords::CountOwned},
    {"sites", WordAlone(TownWords::CountSites)},
    {"wave", WordAlone(DefenceWords::CountWaves)},
    {"enemies", DefenceWords::CountEnemies},
    {"soldiers", WordAlone(ArmyWords::CountSoldiers)},
    {"stock", TownWords::Stock},
    {"production", TownWords::Production},
    {"unlocked", WordAlone(TownWords::CountUnlockedTiles)},
};

// The value from the match is the left operand and the script's number the right one.
const std::map<std::string, std::function<bool(Fix, Fix)>> Operators = {
    {"=", std::equal_to<Fix>()},    {"<", std::less<Fix>()},           {">", std::greater<Fix>()},
    {"<=", std::less_equal<Fix>()}, {">=", std::greater_equal<Fix>()},
};

// Serves all three maps. The reference points into a map that lives as long as the program, and
// the message lists the known names in sorted order.
const auto& MeaningOf(const std::string& name, const auto& known) {
    if (const auto entry = known.find(name); entry != known.end()) return entry->second;
    throw std::runtime_error(fmt::format("\"{}\" is none of: {}", name, fmt::join(std::views::keys(known), " ")));
}

ScriptAction ReadWord(ScriptLine& line, const Configurator& tables) {
    return MeaningOf(line.Text(), Words)(line, tables);
}

// Only Refused counts as a refusal. Other exceptions pass through, and an action that succeeds
// makes the line fail although its effect on the match stays. A false `if` inside counts as a
// refusal too.
ScriptAction ExpectRefusal(ScriptAction action) {
    return [action](Match& match) {
        try {
            action(match);
        } catch (const Refused&) {
            return;
        }
        throw std::runtime_error("nobody refused it");
    };
}

// Reads a comparison. The action throws `Failure` if the comparison is false.
template <typename Failure>
ScriptAction ReadComparison(const std::string& name, ScriptLine& line, const Configurator& tables) {
    // The value's reader takes its arguments before the operator is read. In `stock population <
    // 3`, `stock` selects the reader, which takes `population`, and then `<` and `3` follow.
    const ScriptValue valueOf = MeaningOf(name, Values)(line, tables);
    const auto holds = MeaningOf(line.Text(), Operators);
    return [valueOf, holds, expected = line.Number()](Match& match) {
        const Fix value = valueOf(match);
        // The exception's type decides what a repeated line does. A false `if` throws Refused and
        // is tried again a period later, while a false `expect` is recorded and ends the
        // repetition.
        if (!holds(value, expected)) throw Failure("it is " + value.ToString());
    };
}

// Syntax: expect refused WORD ..., or expect COMPARISON
ScriptAction ReadExpectation(ScriptLine& line, const Configurator& tables) {
    // The first part is used up by this test, so it is handed on to ReadComparison as the value's
    // name.
    const std::string name = line.Text();
    if (name == "refused") return ExpectRefusal(ReadWord(line, tables));
    return ReadComparison<std::runtime_error>(name, line, tables);
}

// Syntax: if COMPARISON WORD ...
ScriptAction ReadConditional(ScriptLine& line, const Configurator& tables) {
    // A statement of its own, because the comparison must be taken from the line before the word
    // that follows it.
    const ScriptAction check = ReadComparison<Refused>(line.Text(), line, tables);
    return [check, action = ReadWord(line, tables)](Match& match) {
        // Throws if the comparison is false, which keeps the action from running.
        check(match);
        action(match);
    };
}

}  // namespace

ScriptAction ReadScriptAction(const std::string& text, const Configurator& tables) {
    // This object is gone when the function returns, so an action must hold copies of what it
    // read, not a reference to the line.
    ScriptLine line(text);
    ScriptAction action = ReadWord(line, tables);
    // Readers do not check for leftovers themselves: `start now` gets this far and fails on `now`.
    if (!line.AtEnd()) throw std::runtime_error(fmt::format("\"{}\" is too much", line.Rest()));
    return action;
}
