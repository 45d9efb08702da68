// Runs a match without a screen: headless --help tells how.

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <functional>
#include <map>
#include <sstream>

#include "engine/job/job_workers.h"
#include "engine/record/json.h"
#include "script.h"
#include "sim/core/cues.h"
#include "sim/core/frame_sync_service.h"
#include "sim/data/configurator.h"
#include "sim/data/localization.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

namespace {

constexpr const char* Usage = R"(headless [options]
  --ticks N            so many ticks; by default as many as the script or the record has
  --script FILE        what the player does, and what must then be true
  --seed N             of the map
  --workers N          threads that share the work of a tick; 1 by default
  --ticks-per-frame N  ticks in one rendered frame; 1 by default, 20 at most
  --hash-every N       prints the state hash every N ticks
  --save DIR           saves the run there at the end
  --resume DIR         goes on with the run that was saved there
  --record FILE        writes down the match
  --replay FILE        runs a match again that was written down
Ends with 0 if all that the script expects was true.)";

using Seconds = std::chrono::duration<double>;
using Clock = std::chrono::steady_clock;

struct Options {
    std::string script, save, resume, record, replay;
    int ticks = 0, seed = 1, workers = 1, ticksPerFrame = 1, hashEvery = 0;
};

Options ReadOptions(int count, char** arguments) {
    Options options;
    const std::map<std::string, std::string*> texts = {{"--script", &options.script},
                                                       {"--save", &options.save},
                                                       {"--resume", &options.resume},
                                                       {"--record", &options.record},
                                                       {"--replay", &options.replay}};
    const std::map<std::string, int*> numbers = {{"--ticks", &options.ticks},
                                                 {"--seed", &options.seed},
                                                 {"--workers", &options.workers},
                                                 {"--ticks-per-frame", &options.ticksPerFrame},
                                                 {"--hash-every", &options.hashEvery}};
    for (int place = 1; place < count; place += 2) {
        const std::string name = arguments[place];
        const bool hasValue = place + 1 < count;
        if (hasValue && texts.contains(name)) {
            *texts.at(name) = arguments[place + 1];
        } else if (hasValue && numbers.contains(name)) {
            *numbers.at(name) = std::stoi(arguments[place + 1]);
        } else {
            throw std::invalid_argument(Usage);
        }
    }
    return options;
}

// Makes each frame when the match asks for it: what the script does and what a tick sends acts in the next tick,
// however many ticks a rendered frame has.
class PromptServer : public LocalServer {
public:
    PromptServer(const MatchRecord& record, std::function<void(int tick)> beforeTick)
        : LocalServer(record), _beforeTick(std::move(beforeTick)) {}

    void Deliver(FrameSyncService& frames) override {
        _beforeTick(frames.CurrentFrameIndex() + 1);
        frames.ReceiveFrame(NextFrame());
    }

private:
    std::function<void(int tick)> _beforeTick;
};

template <typename Record>
Record ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("cannot read " + path.string());
    std::ostringstream text;
    text << file.rdbuf();
    Record record;
    ReadJson(text.view(), record, path.native());
    return record;
}

template <typename Record>
void WriteFile(const std::filesystem::path& path, const Record& record) {
    std::ofstream file(path, std::ios::binary);
    file << WriteJson(record);
    if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

std::filesystem::path RunFile(const std::string& folder) { return std::filesystem::path(folder) / "run.json"; }

std::string Hash(const Match& match) { return fmt::format("{:016x}", match.Hash().FullValue()); }

int Run(const Options& options) {
    Scope app;
    app.Make<JobWorkers>(options.workers);
    app.Make<Configurator>().Load(DATA_DIR "/Common.json");
    app.Make<Localization>().Load(DATA_DIR "/Localization.json");

    MatchRecord beginning;
    beginning.setup.seed = options.seed;
    if (!options.resume.empty()) beginning.save = ReadFile<RunSave>(RunFile(options.resume));
    if (!options.replay.empty()) beginning = ReadFile<MatchRecord>(options.replay);
    Script script;
    if (!options.script.empty()) script = Script(options.script);
    const int ticks = options.ticks ? options.ticks : std::max(beginning.frameCount, script.LastTick() + 1);

    Match* running = nullptr;
    PromptServer server(beginning, [&](int tick) {
        if (options.hashEvery && tick % options.hashEvery == 0) fmt::print("{:>6}  {}\n", tick, Hash(*running));
        script.Run(tick, *running);
    });
    Match match(app, beginning.setup, server, beginning.save);
    running = &match;
    match.Start();

    EventBus cues;
    Owner listener;
    cues.Listen<SHOW_HINT>(listener, [](const HintArg& hint) { fmt::print("        {}\n", hint.text); });

    const Clock::time_point start = Clock::now();
    Seconds slowest{0};
    for (int done = 0, step = 0; done < ticks; done += step) {
        step = std::min(options.ticksPerFrame, ticks - done);
        const Clock::time_point before = Clock::now();
        match.Update(0.1 * step, step);
        slowest = std::max<Seconds>(slowest, (Clock::now() - before) / step);
        match.Need<Cues>().RaiseOn(cues);
    }
    const double seconds = Seconds(Clock::now() - start).count();

    if (!options.save.empty()) WriteFile(RunFile(options.save), match.Save());
    if (!options.record.empty()) WriteFile(options.record, match.Record());
    fmt::print("slowest tick: {:.3f} ms\n", slowest.count() * 1000);
    fmt::print("hash: {}\nticks/s: {:.0f}\n", Hash(match), ticks / seconds);
    return script.Failures() ? 1 : 0;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        return Run(ReadOptions(count, arguments));
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 2;
    }
}
