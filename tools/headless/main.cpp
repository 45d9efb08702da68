#include <fmt/ranges.h>

#include <algorithm>
#include <chrono>
#include <map>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/job/job_workers.h"
#include "engine/program/program.h"
#include "engine/text/rich_text.h"
#include "room_play.h"
#include "sim/building/building_events.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/consts.h"
#include "sim/core/cues.h"
#include "sim/data/localization.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/load_run.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/match/match_end.h"
#include "sim/match/match_version.h"
#include "sim/match/run_saver.h"
#include "sim/script/script.h"
#include "sim/script/town_words.h"
#include "wave_report.h"

namespace {

constexpr std::string_view Usage = R"(headless: runs a match without a screen
  --script FILE        the player's actions, and the results to expect. By default, the player only presses start
  --ticks N            the length of the match. By default, that of the script or the record
  --seed N             the seed of the map for a new match; 1 by default
  --map N              the map of a new match: an id in map_config
  --difficulty N       the difficulty of a new match: an id in difficulty_config
  --level N            the level within that difficulty, or of an endless run
  --cards N            the level of the player's cards. He has the cards of a new player
  --workers N          the number of threads
  --ticks-per-frame N  runs N ticks at once, as in a slow frame
  --hash-every N       prints the state hash every N ticks
  --dump-at TICK       prints all hashed values after TICK ticks, one per line, so that diff can compare two runs
  --save DIR           saves the run in this folder
  --resume DIR         continues the run that was saved in this folder
  --record FILE        writes a record of the match
  --replay FILE        repeats the match of a record
  --server URL         plays on this server with others, in real time, as a guest
With --server, only --script and --ticks of the options above have an effect. These options need it:
  --pin THUMBPRINT     identifies the server's certificate. The server prints it
  --data DIR           the folder of the guest's account. With it, he can return to an interrupted match
  --open-room PLAYERS  opens a room, prints its number, and starts with this many players. Default: a room for 2
  --join NUMBER        joins the room with this number
  --versus             finds opponents for a battle
Exits with 0 if all expectations of the script were met and no error was logged.)";

std::string ReadText(const std::filesystem::path& path) {
    std::optional<std::string> text = ReadFile(path);
    if (!text) throw std::runtime_error("cannot read " + path.string());
    return std::move(*text);
}

template <typename T>
T Wait(MainThread& mainThread, const Task<T>& task) {
    while (!task.Done()) mainThread.RunQueued();
    return task.Answer();
}

// Reads the saved run in the --resume folder. The app's DataCenter has locked the --save folder, so it must read the
// run if both are the same folder.
RunSave ReadKeptRun(Scope& app, const Options& options) {
    const std::string folder = options.Text("--resume");
    std::optional<RunSave> run;
    if (std::filesystem::is_directory(folder)) {
        const bool isSavedThere = options.Has("--save") && std::filesystem::equivalent(folder, options.Text("--save"));
        std::optional<DataCenter> elsewhere;
        DataCenter& runs = isSavedThere ? app.Need<DataCenter>() : elsewhere.emplace(folder, app.Need<Workers>());
        run = Wait(app.Need<MainThread>(), LoadRun(app, runs, {}));
    }
    if (!run) throw std::runtime_error("no run is kept in " + folder);
    return std::move(*run);
}

MatchSetup ReadNewSetup(const Configurator& tables, const Options& options) {
    MatchSetup setup = NewSetupOnMap(tables, options.Number("--map", 0, 0), options.Number("--cards", 0, 0, 1000));
    setup.seed = options.Number("--seed", 1);
    setup.difficulty = options.Number("--difficulty", 0, 0);
    setup.difficultyLevel = options.Number("--level", 0, 0, 1000);
    if (!tables.Get<DifficultyConfig>().At(setup.difficulty))
        throw std::invalid_argument(fmt::format("there is no difficulty {}", setup.difficulty));
    return setup;
}

MatchRecord ReadBeginning(Scope& app, const Options& options) {
    if (options.Has("--seed") + options.Has("--resume") + options.Has("--replay") > 1)
        throw std::invalid_argument("a match begins with only one of --seed, --resume and --replay");
    if ((options.Has("--map") || options.Has("--difficulty") || options.Has("--level")) &&
        (options.Has("--resume") || options.Has("--replay")))
        throw std::invalid_argument("--map, --difficulty and --level are for a new match");
    if (options.Has("--cards") && options.Has("--replay")) throw std::invalid_argument("a record has its own cards");
    if (options.Has("--replay")) {
        MatchRecord record = MatchRecord::FromText(ReadText(options.Text("--replay")));
        if (record.rules != MatchRules(app.Need<Configurator>()))
            LogWarning("The record is of another version: this match may part from the one that was played");
        return record;
    }
    MatchRecord beginning;
    beginning.setup = ReadNewSetup(app.Need<Configurator>(), options);
    if (options.Has("--resume")) beginning.save = ReadKeptRun(app, options);
    return beginning;
}

Script ReadScript(const Options& options, const Configurator& tables) {
    if (!options.Has("--script")) return options.Has("--replay") ? Script() : Script::JustStart();
    Script script(options.Text("--script"));
    const std::vector<std::string> problems = script.Check(tables);
    if (!problems.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(problems, "\n")));
    return script;
}

std::string Hash(const Match& match) { return fmt::format("{:016x}", match.Hash().FullValue()); }

// Makes a frame whenever the match asks for one, until the script's `end` lines have run.
class PromptServer : public LocalServer {
public:
    PromptServer(const MatchRecord& record, const Script& script) : LocalServer(record), _script(script) {}

    void Deliver(FrameSyncService& frames) override {
        if (!_script.HasSeenTheEnd()) frames.ReceiveFrame(NextFrame());
    }

private:
    const Script& _script;
};

void Play(MainThread& mainThread, Match& match, const Script& script, int ticks, int ticksPerFrame) {
    using Milliseconds = std::chrono::duration<double, std::milli>;
    using Clock = std::chrono::steady_clock;

    EventBus screen;
    Owner listener;
    screen.Listen<SHOW_HINT>(listener, [&texts = match.Need<Localization>()](const HintArg& hint) {
        fmt::print("        {}\n", Miscs::StripMarkup(texts.Translate(hint.text, hint.arguments)));
    });
    screen.Listen<ON_DAY_COUNT_CHANGED>(listener, [&] { fmt::print("{}\n", TownWords::Ledger(match)); });

    WaveReport waves(match);
    Milliseconds all{0}, slowest{0};
    int done = 0;
    for (int step = 0; done < ticks && !script.HasSeenTheEnd(); done += step) {
        step = std::min(ticksPerFrame, ticks - done);
        mainThread.RunQueued();
        const auto before = Clock::now();
        match.Update(0.1 * step, step);
        const Milliseconds taken = Clock::now() - before;
        all += taken;
        slowest = std::max(slowest, taken / step);
        match.Need<Cues>().RaiseOn(screen);
    }
    waves.Finish();
    const auto& end = match.Need<MatchEnd>();
    fmt::print("result: {}\n", !end.IsGameOver() ? "open" : end.IsGameWin() ? "won" : "lost");
    fmt::print("slowest tick: {:.3f} ms\n", slowest.count());
    fmt::print("hash: {}\n", Hash(match));
    fmt::print("ticks/s: {:.0f}\n", 1000 * done / all.count());
}

int Run(const Options& options) {
    if (options.Has("--server")) return PlayInRoom(options);
    for (const char* option : {"--pin", "--data", "--open-room", "--join", "--versus"})
        if (options.Has(option)) throw std::invalid_argument(fmt::format("{} needs --server", option));
    const TemporaryFolder temporary;
    const SteadyTime time;
    Scope app;
    auto& mainThread = app.Make<MainThread>(time);
    auto& workers = app.Make<Workers>(mainThread);
    app.Make<DataCenter>(options.Text("--save", temporary.Path()), workers);
    app.Make<JobWorkers>(options.Number("--workers", 1, 1, 64));
    app.Make<Configurator>().Load(PackedDataFolder() / Consts::CommonConfigName);
    app.Make<Localization>().LoadPacked(PackedDataFolder());
    app.Need<Localization>().SetLanguage(Localization::English);

    const MatchRecord beginning = ReadBeginning(app, options);
    Script script = ReadScript(options, app.Need<Configurator>());
    const int hashEvery = options.Number("--hash-every", INT_MAX);
    const int dumpAt = options.Has("--dump-at") ? options.Number("--dump-at", 0, 0) : -1;

    std::optional<Match> match;
    PromptServer server(beginning, script);
    server.BeforeEachFrame([&](int tick) {
        if (tick % hashEvery == 0 && tick > 0) fmt::print("{:>6}  {}\n", tick, Hash(*match));
        if (tick == dumpAt) fmt::print("{}", match->Dump());
        script.Run(tick, *match);
    });
    match.emplace(app, script.Prepare(beginning.setup), server, beginning.save);
    match->Need<BattleHistory>().Restore(beginning.ownCommands);
    TownWords::HandleHits(*match);
    match->Start();
    const int ticks = options.Number("--ticks", std::max(beginning.frameCount, script.LastTick() + 1));
    if (dumpAt > ticks) throw std::runtime_error(fmt::format("--dump-at {}: the match has {} ticks", dumpAt, ticks));
    Play(mainThread, *match, script, ticks, options.Number("--ticks-per-frame", 1));
    if (dumpAt == ticks) fmt::print("{}", match->Dump());

    if (options.Has("--save")) Wait(mainThread, match->Need<RunSaver>().OnSaveDocuments());
    if (options.Has("--record")) WriteFile(options.Text("--record"), match->Record().ToText());
    for (const std::string& failure : script.Failures()) fmt::print(stderr, "{}\n", failure);
    return script.AllHeld() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run, LogLevel::Warning); }
