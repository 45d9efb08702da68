#pragma once

#include <memory>
#include <utility>

#include "sim/commands/commands.h"
#include "sim/match/test_match.h"

// Players of one match, each with a match of his own, in one process.
class TestRoom {
public:
    explicit TestRoom(GameMode mode, int playerCount = 2, const Configurator& tables = {})
        : TestRoom(PlainSetup(mode, playerCount), tables) {}

    // The players' ids count from 1.
    TestRoom(MatchSetup setup, const Configurator& tables) {
        for (const LocalPlayerInfo& player : setup.players) {
            setup.localPlayerId = player.PlayerId;
            _seats.push_back(std::make_unique<Seat>(*this, setup, tables));
        }
    }

    Match& Of(int player) { return _seats[player - 1]->match; }

    // Makes the next frame of all that was sent, and `more`. Everybody runs it.
    void Run(std::vector<SyncCommand> more = {}) {
        FrameData frame{_nextFrame++, std::exchange(_commands, {})};
        frame.syncCommands.insert(frame.syncCommands.end(), more.begin(), more.end());
        for (auto& seat : _seats) {
            seat->arrived.push_back(frame);
            seat->match.Update(0.1);
        }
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
            for (FrameData& frame : std::exchange(arrived, {})) frames.ReceiveFrame(std::move(frame));
        }
        void SendCommand(const SyncCommand& command) override { room._commands.push_back(command); }
        void SendRoomMessage(int64_t playerId, const SyncCommand& message) override {
            for (auto& seat : room._seats) {
                const bool isMeant = playerId == -1 || playerId == seat->match.Need<MatchSetup>().localPlayerId;
                if (isMeant) seat->match.Need<Commands>().ReceiveRoomMessage(message);
            }
        }
        void RequestFrames(int, int) override {}

        TestRoom& room;
        std::vector<FrameData> arrived;
        TestApp app;
        Match match;
    };

    std::vector<SyncCommand> _commands;
    int _nextFrame = 0;
    std::vector<std::unique_ptr<Seat>> _seats;
};
