#include <fmt/format.h>
#include <fmt/ranges.h>

#include <chrono>
#include <climits>
#include <optional>
#include <stdexcept>
#include <thread>

#include "devtools/dev_tools.h"
#include "embedded_server.h"
#include "engine/app/app.h"
#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/device/desktop_device.h"
#include "engine/files/files.h"
#include "engine/files/folder_lock.h"
#include "engine/files/preferences.h"
#include "engine/program/program.h"
#include "engine/random/random.h"
#include "engine/screen/message_box.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "engine/sound/audio_mixer.h"
#include "engine/speakers/speakers.h"
#include "engine/task/main_thread.h"
#include "engine/task/workers.h"
#include "meta/meta_start.h"
#include "meta/start/service_tasks.h"
#include "online/multiplayer/room_lobby.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/player/match_player.h"
#include "online/player/player_sign_in.h"
#include "online/services/service_settings.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/data_paths.h"
#include "sim/core/state_hash.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/data_center.h"
#include "sim/match/match_view.h"
#include "view/panels/settings/match_exit.h"
#include "view/scenes/demonstration.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"

namespace {

constexpr std::string_view Usage =
    R"(game: opens the game in a window. Without a display, writes pictures of a match instead
  --script FILE        plays a match by itself until you touch the screen. See content/scripts/README.md
  --tool NAME          opens a development tool over such a match, which is not saved. See content/README.md
  --frames DIR         draws such a match off screen, as fast as possible, and saves a picture for every three seconds
  --from SECONDS       with --frames: skips this much of the match before the first picture
  --seconds N          with --script, --tool or --frames: ends the match after N seconds
  --seed N             with --script, --tool or --frames: the seed of the map. Random by default
  --data DIR           the folder for the player's account, towns and settings. Each folder has its own player
  --server URL         signs in at this server, not at the one inside the game. See docs/server.md
  --pin THUMBPRINT     identifies that server's certificate. The server prints it
  --save-upload URL    the developers' service for broken saves. The menu's settings can then send it a town
  --distribution NAME  how players sign in: guest (default), email, phone, both, realname or scripted
Exits with 1 if an error was logged.)";

constexpr char Title[] = "Ardentide";
constexpr int Width = 1280, Height = 720;
constexpr int TicksPerSecond = 10;

struct Play {
    int seed = 0;
    std::filesystem::path script;  // Empty if a person plays.
    std::string tool;              // The name of a developer tool. Empty for players.
    std::optional<ServiceSettings> server;
    std::string saveUpload, distribution;
};

// The app with all its parts.
class Game : public App {
public:
    Game(const Folders& folders, Screen& screen, const TimeSource& time, const Play& play,
         std::unique_ptr<AudioDevice> speakers = {})
        : App(folders, screen, time) {
        // A copied folder may be open to others. A missing folder is made later, so that the sign-in can tell the
        // player if that fails.
        std::error_code unreadable;
        if (is_directory(folders.persistent, unreadable)) MakeFolder(folders.persistent, FileAccess::OwnerOnly);
        if (speakers) Need<AudioMixer>().UseDevice(std::move(speakers));
        Lend<Device>(Make<DesktopDevice>(folders.persistent / "DeviceId"));
        if (!play.distribution.empty()) Get<SdkConfigManager>().ChooseDistribution(play.distribution);
        Get<CommonUiUtil>().ApplicationQuit.Listen(*this, [this] { Need<Input>().quitRequested = true; });
        Get<CommonUiUtil>().RealNameQuit.Listen(*this, [this] { _wayOut = MatchExit::MustLeave; });
        StartView(*this);
        StartMeta(*this);
        StartDevTools(*this);
        play.tool.empty() ? FindServer(play.server) : OpenDevTool(*this, play.tool);
        Get<ServiceSettings>().saveUpload = play.saveUpload;
        play.script.empty() ? Need<Scenes>().Load(SplashSceneName) : PlayScript(play);
        RunFrame();
        if (!play.script.empty() && play.tool.empty()) _signingIn = SignIn();
    }

    void SkipTo(int tick, ManualTime& time) {
        Need<Renderer>().isOn = false;
        while (Ticks() < tick && !HasScriptEnded()) {
            time.Advance(1.0 / TicksPerSecond);
            RunFrame();
        }
        Need<Renderer>().isOn = true;
    }

    // Waits for the end of the sign-in. Otherwise, a short run would end before a failure is logged.
    void AwaitSignIn(ManualTime& time) {
        for (; _signingIn && !_signingIn->Done(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
            time.Advance(0.001);
            Need<MainThread>().RunQueued();
        }
    }

    // 0 outside a match.
    int Ticks() const {
        const auto* match = FindMatch();
        return match ? match->Read<FrameSyncService>().CurrentFrameIndex() + 1 : 0;
    }

    bool HasScriptEnded() const {
        const Ref<Demonstration> demonstration = Need<Scenes>().Root().Get<Demonstration>();
        return demonstration && demonstration->GetScript().HasSeenTheEnd();
    }

    // Whether the match was begun by a script. The player may have gone on from there.
    bool IsDemonstration() const { return Scene().Find<DemonstrationScript>(); }

    // Prints the match's ticks and hash. The hash can be compared with that of the headless tool.
    void PrintResult() const {
        if (const MatchView* match = FindMatch())
            fmt::print("ticks: {}\nhash: {:016x}\n", Ticks(), match->Hash().FullValue());
    }

    // Saves the run before the window closes. Returns false if that fails and the player wants to stay.
    bool MayEnd() {
        bool& quitRequested = Need<Input>().quitRequested;
        const OwnerRef scene = Scene();
        const Task<bool> leaving = Scene().Get<MatchExit>().Leave(_wayOut);
        for (bool wasAsked = false; !leaving.Done(); RunFrame()) {
            if (wasAsked && quitRequested) Scene().Get<MatchExit>().LeaveAnyway();
            quitRequested = false;
            wasAsked = Scene().Get<MatchExit>().IsAsking();
        }
        quitRequested = false;
        return !scene.Alive() || leaving.Answer();  // A sign-out may have ended the match's scene meanwhile.
    }

    // Leaves the room, so that friends don't wait for the player.
    void LeaveRoom() {
        constexpr double LongestWait = 0.5;
        auto* lobby = PlayerScope(*this).Find<RoomLobby>();
        if (!lobby || !lobby->IsGathering()) return;
        const auto& clock = Need<FrameClock>();
        const double end = clock.RealTime() + LongestWait;
        const Task<> leaving = lobby->Leave();
        while (!leaving.Done() && clock.RealTime() < end) RunFrame();
    }

    void SavePicture(const std::filesystem::path& file) {
        if (!SavePng(Need<Renderer>().Picture(), file)) throw std::runtime_error("no picture " + file.string());
    }

private:
    Scope& Scene() const { return Need<Scenes>().Root().GetScope(); }
    const MatchView* FindMatch() const { return Scene().Find<MatchView>(); }

    // Uses the server inside the game if none is named.
    void FindServer(const std::optional<ServiceSettings>& named) {
        Make<ServiceSettings>(named.value_or(ServiceSettings::ForEmbeddedServer("")));
        EmbeddedServer* own = named ? nullptr : &Make<EmbeddedServer>(*this);
        Make<ServerRoad>(ServerRoad{[this, own] { return OpenRoad(own); }});
    }

    // Opens the player's saves and returns the server's address. Throws FolderInUse if another game has them open.
    Task<std::string> OpenRoad(EmbeddedServer* own) {
        std::string url = Need<ServiceSettings>().endpoint;
        if (own) url = co_await own->Url();
        if (!Find<DataCenter>()) Make<DataCenter>(DataPaths(Need<Folders>().persistent).GetSavePath(), Need<Workers>());
        if (!_hasLatestPreferences) ReadPreferencesAgain(*this);  // Another copy of the game may have changed them.
        _hasLatestPreferences = true;
        if (own) own->RememberPort();
        co_return url;
    }

    void PlayScript(const Play& play) {
        MatchSetup setup = NewSetupOnMap(Need<Configurator>(), 0);
        setup.seed = play.seed;
        Need<LoadingManager>().SetPreparedMatch({.setup = setup});
        const Script script(play.script);
        const std::vector<std::string> problems = script.Check(Need<Configurator>());
        if (!problems.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(problems, "\n")));
        Get<NextDemonstration>().script = {script, play.tool.empty()};
        Need<Scenes>().Load(MatchSceneName);
    }

    // Signs in without asking the player anything.
    Task<> SignIn() {
        try {
            co_await ReachServer(*this);
            co_await SignInPlayer(*this);
        } catch (const FolderInUse&) {
            LogWarning("Not signed in: another game uses this folder. Give this one its own with --data.");
        } catch (const std::exception&) {
            LogFailure("Not signed in", std::current_exception());
        }
    }

    std::optional<Task<>> _signingIn;
    MatchExit::Choice _wayOut = MatchExit::MayStay;
    bool _hasLatestPreferences = false;
};

// Null if there is no display.
std::unique_ptr<Screen> OpenWindowFor(const Play& play) try {
    return OpenWindow(Title, Width, Height);
} catch (const std::exception& failure) {
    if (play.script.empty()) ShowMessageBox(Title, failure.what());  // A player may have no terminal.
    throw;
}

void PlayInWindow(const Folders& folders, Screen& screen, const Play& play, int lastTick) try {
    const SteadyTime time;
    Game game(folders, screen, time, play, OpenSpeakers());
    do {
        while (!game.Need<Input>().quitRequested && !(game.IsDemonstration() && game.Ticks() >= lastTick))
            game.RunFrame();
        if (game.IsDemonstration()) return game.PrintResult();
    } while (!game.MayEnd());
    game.LeaveRoom();
} catch (const std::exception& failure) {
    if (play.script.empty()) ShowMessageBox(Title, failure.what());  // A player may have no terminal.
    throw;
}

void PlayInPictures(const Folders& folders, const std::filesystem::path& pictures, const Play& play, int firstTick,
                    int lastTick) {
    constexpr int TicksBetween = 3 * TicksPerSecond;
    const auto screen = OpenOffScreen(Width, Height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    std::filesystem::create_directories(pictures);
    fmt::print("A picture every {} seconds: {}\n", TicksBetween / TicksPerSecond, pictures.string());

    // Uses a separate folder, because in simulated time the game saves a wrong picture quality.
    ManualTime time;
    Game game({folders.readOnly, folders.persistent / "OffScreen"}, *screen, time, play);
    game.SetFrameRate(TicksPerSecond);
    game.SkipTo(firstTick - 1, time);

    const SteadyTime realTime;
    const double start = realTime.Seconds();
    int frames = 0;
    for (int nextPicture = firstTick; game.Ticks() < lastTick && !game.HasScriptEnded(); ++frames) {
        time.Advance(1.0 / TicksPerSecond);
        game.RunFrame();
        if (game.Ticks() < std::min(nextPicture, lastTick) && !game.HasScriptEnded()) continue;
        game.SavePicture(pictures / fmt::format("{:04}.png", game.Ticks() / TicksPerSecond));
        nextPicture += TicksBetween;
    }
    game.PrintResult();
    fmt::print("frames/s: {:.1f}, with {} triangles in the last\n", frames / (realTime.Seconds() - start),
               game.Need<Renderer>().TriangleCount());
    game.AwaitSignIn(time);
}

std::optional<ServiceSettings> NamedServer(const Options& options) {
    if (options.Has("--server")) return ServiceSettings::ForServer(options.Text("--server"), options.Text("--pin"));
    if (options.Has("--pin")) throw std::invalid_argument("--pin needs --server");
    return std::nullopt;
}

int Run(const Options& options) {
    constexpr int MostSeconds = INT_MAX / TicksPerSecond, SecondsOfPictures = 240;
    Folders folders = options.Has("--data")
                          ? Folders{PackedDataFolder(), std::filesystem::absolute(options.Text("--data"))}
                          : DesktopFolders("ardentide");
    const bool isTool = options.Has("--tool");
    if (isTool) folders.persistent /= "Tools";  // Keeps the player's own data untouched.
    const std::filesystem::path townScript = folders.readOnly / "scripts/town.txt";
    Play play = {.seed = options.Number("--seed", Random().Int(1, 1'000'000)),
                 .script = options.Text("--script", isTool || options.Has("--frames") ? townScript : ""),
                 .tool = options.Text("--tool"),
                 .server = NamedServer(options),
                 .saveUpload = options.Text("--save-upload"),
                 .distribution = options.Text("--distribution")};
    const int seconds = options.Number("--seconds", MostSeconds, 1, MostSeconds);
    const int from = options.Number("--from", 0, 0, std::min(seconds, MostSeconds - SecondsOfPictures));
    if (options.Has("--from") && !options.Has("--frames")) throw std::invalid_argument("--from needs --frames");
    for (const char* option : {"--seed", "--seconds"}) {
        if (options.Has(option) && play.script.empty())
            throw std::invalid_argument(fmt::format("{} needs --script, --tool or --frames", option));
    }
    if (const auto screen = options.Has("--frames") ? nullptr : OpenWindowFor(play)) {
        PlayInWindow(folders, *screen, play, seconds * TicksPerSecond);
    } else {
        if (play.script.empty()) play.script = townScript;
        const int lastTick = (options.Has("--seconds") ? seconds : from + SecondsOfPictures) * TicksPerSecond;
        PlayInPictures(folders, options.Text("--frames", folders.persistent / "Pictures"), play,
                       std::max(from * TicksPerSecond, 1), lastTick);
    }
    return 0;
}

}  // namespace

// Without --verbose, prints only the warnings and errors of the log, because the services log a lot.
int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run, LogLevel::Warning); }
