#include <fmt/format.h>

#include <stdexcept>

#include "engine/app/app.h"
#include "engine/model/models.h"
#include "engine/random/random.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "engine/text/options.h"
#include "sim/core/frame_sync_service.h"
#include "sim/data/configurator.h"
#include "sim/data/localization.h"
#include "sim/match/match.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/input/touch_events_listener.h"

namespace {

constexpr std::string_view Usage = R"(game: builds a town in a window, or in pictures where there is no display
  --frames DIR   draws off screen, as fast as it can, and writes a picture there every few seconds of the match
  --seconds N    ends after so many seconds of the match
  --seed N       of the map; by default each match has another one)";

constexpr int Width = 1280, Height = 720;
constexpr int TicksPerSecond = 10;
constexpr int FrameRate = 30;  // Of the time between pictures, however long they take to draw.

// The app with its data, about to begin a match.
class Game {
public:
    Game(const Folders& folders, Screen& screen, const TimeSource& time, int seed) : _app(folders, screen, time) {
        _app.Make<Configurator>().Load(folders.readOnly / "Common.json");
        _app.Make<Localization>().Load(folders.readOnly / "Localization.json");
        _app.Make<Models>(folders.readOnly / "Models.bin");
        _app.Make<TouchEventsListener>(_app);

        auto& next = _app.Get<NextMatch>();
        next.setup.seed = seed;
        next.demonstration = Script(folders.readOnly / "scripts/town.txt");
        auto& scenes = _app.Need<Scenes>();
        DescribeMatchScene(scenes);
        scenes.Load(MatchSceneName);
        _app.RunFrame();  // Begins it.
    }

    void RunFrame() { _app.RunFrame(); }
    bool IsOver() const { return _app.Need<Input>().quitRequested; }

    int Ticks() const { return GetMatch().Need<FrameSyncService>().CurrentFrameIndex() + 1; }
    bool SavePicture(const std::filesystem::path& file) { return SavePng(_app.Need<Renderer>().Picture(), file); }
    size_t Triangles() const { return _app.Need<Renderer>().TriangleCount(); }

    // The runner without a screen gives the same hash after as many ticks.
    void PrintResult() const { fmt::print("ticks: {}\nhash: {:016x}\n", Ticks(), GetMatch().Hash().FullValue()); }

private:
    const Match& GetMatch() const { return _app.Need<Scenes>().Root().GetScope().Need<Match>(); }

    App _app;
};

void PlayInWindow(const Folders& folders, Screen& screen, int seed, int lastTick) {
    const SteadyTime time;
    Game game(folders, screen, time, seed);
    while (!game.IsOver() && game.Ticks() < lastTick) game.RunFrame();
    game.PrintResult();
}

void PlayInPictures(const Folders& folders, const std::filesystem::path& pictures, int seed, int lastTick) {
    constexpr int TicksBetween = 3 * TicksPerSecond;
    const auto screen = OpenOffScreen(Width, Height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    std::filesystem::create_directories(pictures);
    fmt::print("A picture every {} seconds: {}\n", TicksBetween / TicksPerSecond, pictures.string());

    ManualTime time;
    Game game(folders, *screen, time, seed);
    const SteadyTime realTime;
    const double start = realTime.Seconds();
    for (int nextPicture = 1; game.Ticks() < lastTick;) {
        time.Advance(1.0 / FrameRate);
        game.RunFrame();
        if (game.Ticks() < std::min(nextPicture, lastTick)) continue;
        game.SavePicture(pictures / fmt::format("{:04}.png", game.Ticks() / TicksPerSecond));
        nextPicture += TicksBetween;
    }
    game.PrintResult();
    fmt::print("frames/s: {:.1f}, with {} triangles in the last\n",
               time.Seconds() * FrameRate / (realTime.Seconds() - start), game.Triangles());
}

void Run(const Options& options) {
    const Folders folders = DesktopFolders("ardentide");
    const int seed = options.Number("--seed", Random().Int(1, 1'000'000));
    const auto lastTick = [&](int seconds) { return options.Number("--seconds", seconds) * TicksPerSecond; };
    const auto screen = options.Has("--frames") ? nullptr : OpenWindow("Ardentide", Width, Height);
    if (screen) return PlayInWindow(folders, *screen, seed, lastTick(INT_MAX / TicksPerSecond));
    PlayInPictures(folders, options.Text("--frames", folders.persistent / "Pictures"), seed, lastTick(240));
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Run(Options(Usage, count, arguments));
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 2;
    }
}
