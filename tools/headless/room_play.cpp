#include "room_play.h"

#include <fmt/format.h>

#include <chrono>
#include <optional>
#include <thread>

#include "engine/device/desktop_device.h"
#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "engine/job/job_workers.h"
#include "engine/program/options.h"
#include "engine/task/workers.h"
#include "online/backend/game_match_client.h"
#include "online/backend/pandrel_service.h"
#include "online/backend/server_utils.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/battle_save.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/lost_player_reports.h"
#include "online/multiplayer/remote_server.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "online/player/player_sign_in.h"
#include "online/player/results/match_results.h"
#include "online/services/service_settings.h"
#include "online/updates/game_data_update.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/consts.h"
#include "sim/core/cues.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/script/script.h"
#include "sim/script/town_words.h"

namespace {

// A base class, so that the clock outlives everything that uses it.
struct RoomPlayerClock {
    const SteadyTime time;
};

// The parts of the game that a match in a room needs, without any window.
class RoomPlayer : public RoomPlayerClock, public Scope {
public:
    RoomPlayer(const std::filesystem::path& data, ServiceSettings server) {
        auto& mainThread = Make<MainThread>(time);
        auto& workers = Make<Workers>(mainThread);
        Make<JobWorkers>(1);
        Make<FrameClock>(time);
        Make<Folders>(Folders{PackedDataFolder(), data});
        Make<Preferences>(data / "Preferences.json", mainThread, workers);
        Lend<Device>(Make<DesktopDevice>(data / "DeviceId"));
        Make<EventBus>();
        Make<Configurator>().Load(PackedDataFolder() / Consts::CommonConfigName);
        Make<Localization>().LoadPacked(PackedDataFolder());
        Need<Localization>().SetLanguage(Localization::English);
        Make<LoadingManager>(*this);
        Make<KcpWebServices>(*this);
        Make<ServiceSettings>(std::move(server));
        Need<EventBus>().Listen<REQUEST_LOADING_SCENE>(*this,
                                                       [this](const LoadingSceneRequest&) { _isLoading = true; });
    }

    void SignIn() {
        Wait(SignInPlayer(*this));
        if (!PlayerScope(*this).Find<RoomLobby>()) throw std::runtime_error("not signed in");
        TakeTablesOfServer();
        Need<ServerUtils>().OnHint.Listen(
            *this, [this](const std::string& hint) { fmt::print("{}\n", Need<Localization>().Translate(hint)); });
    }

    // If the player's last match still runs, he returns to it.
    void FindMatch(const Options& options) {
        auto& lobby = PlayerScope(*this).Need<RoomLobby>();
        if (const std::optional<RoomInfo> left = Wait(lobby.CheckMatchingGaming())) {
            fmt::print("back to room {}\n", left->RoomId);
            Expect(Wait(lobby.Rejoin(*left)));
        } else if (options.Has("--join")) {
            Expect(Wait(lobby.JoinRoomById(options.Number("--join", 0, 1))));
        } else if (options.Has("--versus")) {
            Expect(Wait(lobby.Match()));
        } else {
            Expect(Wait(lobby.CreateRoom(false)));
            fmt::print("room: {}\n", lobby.Room()->RoomId);
            std::fflush(stdout);
            const size_t players = size_t(options.Number("--open-room", 2, 2, 4));
            RunUntil([&] { return !lobby.Room() || lobby.Room()->PlayerList.size() >= players; });
            Expect(Wait(lobby.StartRoomGame()));
        }
        RunUntil([this, &lobby] { return _isLoading || (!lobby.Room() && !lobby.IsMatching()); });
        if (!_isLoading) throw std::runtime_error("the room is gone");
    }

    std::unique_ptr<RemoteServer> EnterRoom(MatchSetup& setup) {
        constexpr int MostAttempts = 3;
        setup = Need<LoadingManager>().TakeMatch().setup;
        AddDailyCardPool(PlayerScope(*this), setup);
        auto room = std::make_unique<RemoteServer>(*this, *Need<LoadingManager>().RoomInfo, setup.localPlayerId);
        while (!room->HasStarted()) {
            if (room->FailedAttempts() >= MostAttempts) throw std::runtime_error("the room server does not answer");
            Wait(room->ReportLoading(100));
            Wait(Need<MainThread>().Delay(0.5));
        }
        return room;
    }

    template <typename T>
    T Wait(const Task<T>& task) {
        RunUntil([&] { return task.Done(); });
        return task.Answer();
    }

    // Reports the result to the server. A match that has not ended is reported as not won.
    void ReportResult(Match& match) {
        auto& results = PlayerScope(*this).Need<MatchResults>();
        const MatchView view(match);
        const auto paid = Wait(results.Send(Wait(results.FinishMatch(view)), Hints::Shown));
        Expect(paid.error);
        fmt::print("paid for: {} points\n", paid.reply.ScoreTotal);
    }

    bool isMatchLost = false;

    void RunFrame() {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Need<MainThread>().RunQueued();
    }

private:
    void TakeTablesOfServer() {
        auto& services = PandrelService::GetSdk(*this);
        services.InitDynamicConfig(
            Wait(services.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>()).Unwrap());
        const RequestOutcome outcome = Wait(Make<GameDataUpdate>(*this).Update([](const UpdateProgress&) {}));
        if (outcome.result != RequestResult::Succeed) throw std::runtime_error("the server's tables can't be used");
    }

    template <typename Condition>
    void RunUntil(Condition condition) {
        while (!condition()) RunFrame();
    }

    static void Expect(ErrorKind error) {
        if (error != ErrorKind::SUCCESS)
            throw std::runtime_error("the server refuses: " + std::string(EnumName(error)));
    }

    bool _isLoading = false;
};

void Play(RoomPlayer& player, Match& match, Script& script, int ticks) {
    player.Need<EventBus>().Listen<ON_MATCH_LOST>(player,
                                                  [&player](const MatchLostArg&) { player.isMatchLost = true; });
    EventBus cues;
    player.Get<LostPlayerReports>().ListenToCues(cues);
    const auto& frames = match.Need<FrameSyncService>();
    int nextTick = 0;
    double lastFrame = player.time.Seconds();
    while (nextTick < ticks && !match.Need<MatchEnd>().IsGameOver()) {
        player.RunFrame();
        if (player.isMatchLost) throw std::runtime_error("the server no longer has this match");
        const double now = player.time.Seconds();
        double seconds = now - std::exchange(lastFrame, now);
        for (int i = 0; i < Match::MaxPlayingSpeed && nextTick < ticks; ++i, seconds = 0) {
            match.Update(seconds, 1);
            match.Need<Cues>().RaiseOn(cues);
            if (frames.CurrentFrameIndex() < nextTick) break;
            nextTick = frames.CurrentFrameIndex() + 1;
            script.Run(nextTick, match);
        }
    }
}

}  // namespace

int PlayInRoom(const Options& options) {
    const TemporaryFolder temporary;
    RoomPlayer player(std::filesystem::absolute(options.Text("--data", temporary.Path())),
                      ServiceSettings::ForServer(options.Text("--server"), options.Text("--pin")));
    player.SignIn();
    player.FindMatch(options);
    MatchSetup setup;
    const std::unique_ptr<RemoteServer> room = player.EnterRoom(setup);
    Script script = options.Has("--script") ? Script(options.Text("--script")) : Script();
    Match match(player, setup, *room);
    OpenBattleHistory(match);
    TownWords::HandleHits(match);
    match.Start();
    Play(player, match, script, options.Number("--ticks", INT_MAX));

    const auto& end = match.Need<MatchEnd>();
    fmt::print("result: {}\n", !end.IsGameOver() ? "open" : end.IsGameWin() ? "won" : "lost");
    fmt::print("ticks: {}\nhash: {:016x}\n", match.Need<FrameSyncService>().CurrentFrameIndex() + 1,
               match.Hash().SharedValue());
    if (!setup.IsBattleMode()) player.ReportResult(match);
    player.Wait(player.Need<ServerUtils>().ToCommonObservable(
        player.Need<GameMatchClient>().ExitRoomByIdAsync(room->Room().RoomId), Hints::Hidden));
    return script.AllHeld() ? 0 : 1;
}
