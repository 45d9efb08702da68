#pragma once

#include "engine/ui/text/label.h"
#include "sim/commands/commands.h"
#include "view/test_game.h"

// A room for two players. MakeFrame sends their commands to both. Messages do not wait for a frame.
struct RoomOfTwo {
    struct Seat : RoomLink {
        Seat(RoomOfTwo& ofRoom, int64_t player) : room(ofRoom), playerId(player) {}

        void Update(double) override {}
        void Deliver(FrameSyncService& frames) override {
            for (FrameData& frame : std::exchange(arrived, {})) frames.ReceiveFrame(std::move(frame));
        }
        void DeliverMessages(Commands& commands) override {
            for (const SyncCommand& message : std::exchange(messages, {})) commands.ReceiveRoomMessage(message);
        }
        void SendCommand(const SyncCommand& command) override { room.commands.push_back(command); }
        void SendRoomMessage(int64_t toPlayer, const SyncCommand& message) override {
            for (const auto& seat : room.seats) {
                if (toPlayer == -1 || toPlayer == seat->playerId) seat->messages.push_back(message);
            }
        }
        void RequestFrames(int, int) override {}

        RoomOfTwo& room;
        const int64_t playerId;
        std::vector<FrameData> arrived;
        std::vector<SyncCommand> messages;
    };

    void MakeFrame() {
        const FrameData frame{nextFrame++, std::exchange(commands, {})};
        for (const auto& seat : seats) seat->arrived.push_back(frame);
    }

    std::vector<SyncCommand> commands;
    int nextFrame = 0;
    const std::shared_ptr<Seat> seats[2] = {std::make_shared<Seat>(*this, 1), std::make_shared<Seat>(*this, 2)};
};

// The match scene of player 1 in a room. Player 2 has a match without a screen.
class TestRoomScene : public RoomOfTwo, public TestMatchScene {
public:
    explicit TestRoomScene(GameMode mode)
        : TestMatchScene({.setup = SetupOf(mode, 1), .room = seats[0]}), other(app, SetupOf(mode, 2), *seats[1]) {
        other.Start();
    }

    void Play(double seconds) {
        for (double time = 0; time < seconds - 0.01; time += 0.1) {
            MakeFrame();
            other.Update(0.1);
            Frame({}, 0.1);
        }
    }

    std::string TextOf(std::string_view path) { return Named<Label>(path).ParsedText(); }
    bool IsShown(std::string_view path) {
        const Ref<Object> found = app.Need<Scenes>().Find(path);
        return found && found->IsActive() && found->Scale().x > 0;
    }

private:
    static MatchSetup SetupOf(GameMode mode, int64_t localPlayer) {
        return {.players = {{.PlayerId = 1, .Name = "Heron"}, {.PlayerId = 2, .Name = "<b>Wren</b>"}},
                .localPlayerId = localPlayer,
                .mode = mode,
                .mapType = GameMapType::OnlineMap,
                .seed = 1};
    }

public:
    Match other;
};
