#pragma once

#include <memory>
#include <utility>

#include "sim/commands/commands.h"
#include "sim/match/test_match.h"

// Simulates all players of a room in one process. Each has his own copy of the match.
class TestRoom {
public:
    explicit TestRoom(GameMode mode, int playerCount = 2, const Configurator& tables = {})
        : TestRoom(PlainSetup(mode, playerCount), tables) {}

    // `setup` must give the players the ids 1, 2, 3 and so on.
    TestRoom(MatchSetup setup, const Configurator& tables) : _setup(std::move(setup)), _tables(tables) {
        for (size_t player = 1; player <= _setup.players.size(); ++player) _seats.push_back(MakeSeat(int64_t(player)));
    }

    int PlayerCount() const { return int(_seats.size()); }
    Match& Of(int player) { return _seats[player - 1]->match; }

    // Runs the next frame for all connected players, with the waiting commands and `more`.
    void Run(std::vector<SyncCommand> more = {}) {
        FrameData& frame = _frames.emplace_back(FrameData{int(_frames.size()), std::exchange(_commands, {})});
        frame.syncCommands.insert(frame.syncCommands.end(), more.begin(), more.end());
        for (auto& seat : _seats) {
            if (seat->isConnected) seat->arrived.push_back(frame);
            seat->match.Update(0.1);
        }
    }

    const FrameData& LastFrame() const { return _frames.back(); }

    // A disconnected player neither sends nor receives. Once reconnected, he asks for the missed frames.
    void SetConnected(int player, bool isConnected) { _seats[player - 1]->isConnected = isConnected; }

    // The player's frames wait. Afterwards they arrive together.
    void SetDelayed(int player, bool isDelayed) { _seats[player - 1]->isDelayed = isDelayed; }

    // The player's commands do not reach the room, though he still receives frames.
    void LoseCommands(int player, bool areLost) { _seats[player - 1]->losesCommands = areLost; }

    // Restarts the player's game with all earlier frames. The caller starts the match.
    Match& Rejoin(int player) {
        const std::vector<SavingMessageInfo> commands = Of(player).Need<BattleHistory>().Commands();
        auto& seat = _seats[player - 1] = MakeSeat(player);
        seat->match.Need<BattleHistory>().Restore(commands);
        seat->arrived = _frames;
        return seat->match;
    }

private:
    static MatchSetup PlainSetup(GameMode mode, int playerCount) {
        MatchSetup setup{.players = {}, .mode = mode, .mapType = GameMapType::OnlineMap};
        for (int player = 1; player <= playerCount; ++player) setup.players.push_back({.PlayerId = player});
        return setup;
    }

    struct Seat : RoomLink {
        Seat(TestRoom& room, const MatchSetup& setup, const Configurator& tables)
            : room(room), app(1, tables), match(app, setup, *this) {}

        void Update(double) override {}
        void Deliver(FrameSyncService& frames) override {
            if (isDelayed) return;
            if (!missed.empty()) frames.ReceiveMissedFrames(std::exchange(missed, {}));
            for (FrameData& frame : std::exchange(arrived, {})) frames.ReceiveFrame(std::move(frame));
        }
        void SendCommand(const SyncCommand& command) override {
            if (isConnected && !losesCommands) room._commands.push_back(command);
        }
        void SendRoomMessage(int64_t playerId, const SyncCommand& message) override {
            if (!isConnected) return;
            for (auto& seat : room._seats) {
                const bool isMeant = playerId == -1 || playerId == seat->match.Need<MatchSetup>().localPlayerId;
                if (isMeant && seat->isConnected) seat->match.Need<Commands>().ReceiveRoomMessage(message);
            }
        }
        void RequestFrames(int first, int last) override {
            missed.assign(room._frames.begin() + first, room._frames.begin() + last + 1);
        }

        TestRoom& room;
        bool isConnected = true, isDelayed = false, losesCommands = false;
        std::vector<FrameData> arrived, missed;
        TestApp app;
        Match match;
    };

    std::unique_ptr<Seat> MakeSeat(int64_t playerId) {
        MatchSetup setup = _setup;
        setup.localPlayerId = playerId;
        return std::make_unique<Seat>(*this, setup, _tables);
    }

    MatchSetup _setup;
    Configurator _tables;
    std::vector<FrameData> _frames;  // All frames since the start.
    std::vector<SyncCommand> _commands;
    std::vector<std::unique_ptr<Seat>> _seats;
};
