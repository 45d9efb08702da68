/*
 * Plays a whole online room in one process: a script acts for player 1, while players 2 to 4 act
 * by frame number, with nothing left to chance. Their commands go through Do to the local server.
 * Chat, signals and other room messages go through Say into _messages and wait there until
 * DeliverMessages passes them on. SetupFor makes the four players that the rest relies on, and
 * nobody acts until Play has been called.
 */
#include "screen_sheet/screen_room.h"

#include <iterator>
#include <utility>

#include "sim/commands/command_message.h"
#include "sim/commands/commands.h"
#include "sim/map/map_controller.h"

namespace {

constexpr int64_t Self = 1, Friends[] = {2, 3, 4};

struct Line {
    int64_t playerId;
    const char* words;
};
constexpr Line Talk[] = {
    {2, "Hello everybody! 大家好！"},
    {3, "I take the <b>north</b> gate."},
    {1, "Then the south is mine. Who has stone to spare?"},
    {4, "木头我有多的，石头没有。"},
    {1, "שלום Wren, 3 towers 🥰!"},
};
constexpr int FramesBetweenLines = 20;  // Between chat lines. So few that the chat fills up and drops its oldest lines.

}  // namespace

MatchSetup SampleRoom::SetupFor(GameMode mode) {
    MatchSetup setup{.players = {}, .localPlayerId = Self, .mode = mode, .mapType = GameMapType::OnlineMap, .seed = 3};
    const char* names[] = {"דוד 12 🇩🇪", "稻草人阿福", "<b>Wren</b>", "Old Tom of the Hill"};
    // Ids run from 1 to 4, to match Self and Friends.
    for (int player = 0; player < 4; ++player)
        setup.players.push_back({.PlayerId = player + 1, .HeadIconIndex = player + 1, .Name = names[player]});
    return setup;
}

void SampleRoom::Play(const Script& script, Match& match) {
    _script = script;
    // The script goes first in each frame. It was copied above, but this room and the match are
    // only referred to, so both must outlive the frames.
    BeforeEachFrame([this, &match](int frame) {
        _script.Run(frame, match);
        LetOthersAct(frame, match);
    });
}

template <typename Command>
void SampleRoom::Do(int64_t playerId, Command command) {
    command.playerId = playerId;
    // Names the base class on purpose: the override below would answer a friend's BuildingAdded
    // with three more, without end.
    LocalServer::SendCommand({Command::Id, CommandMessage::ToBytes(command)});
}

template <typename Message>
void SampleRoom::Say(int64_t playerId, Message message) {
    message.playerId = playerId;
    _messages.push_back({Message::Id, CommandMessage::ToBytes(message)});
}

void SampleRoom::LetOthersAct(int frame, const Match& match) {
    const bool isBattle = match.Need<MatchSetup>().IsBattleMode();
    for (const int64_t player : Friends) {
        // Frame 0 is left out, as its frameIndex would be -1.
        if (frame % 10 != 0 || frame == 0 || (player == 4 && frame > 500)) continue;  // Player 4 seems to go offline.
        // At frame 100 player 3 has 300 / 7 = 42, and 42 / 3 = 14 for units.
        const int score = frame * int(player) / 7;
        Do(player, HeartBeat{.frameIndex = frame - 1, .buildingScore = score, .battleUnitScore = score / 3});
    }
    if (frame % FramesBetweenLines == 0 && !isBattle) {
        // Frame 20 picks Talk[1], and frame 100 comes round to Talk[0].
        const Line& line = Talk[size_t(frame / FramesBetweenLines) % std::size(Talk)];
        Say(line.playerId, SendChatMessage{.message = line.words});
    }
    const TileIndex hall = match.Need<MapController>().GetMapCenter();
    if (frame == 706 && !isBattle) {
        Do(3, AskForResource{.key = "wood", .count = 60});
        Do(2, ReplyAskForResource{.targetPlayerId = 3, .give = true});
        Say(2, SendRoomSignal{.signalId = 0, .index = hall + TileIndex{9, 4}});
        Say(4, SendRoomSignal{.signalId = 1, .index = hall + TileIndex{-7, -3}});
    }
    if (isBattle && frame % 10 == 0) {
        std::string enemies(100, '\0');
        enemies[93] = enemies[84] = 9;
        enemies[75] = 5;
        for (const int64_t player : Friends) Say(player, SyncEnemyPos{.data = enemies});
    }
}

// In a battle the others build what the local player builds.
void SampleRoom::SendCommand(const SyncCommand& command) {
    LocalServer::SendCommand(command);
    if (command.message != SyncMessage::BuildingAdded) return;
    if (const auto added = CommandMessage::FromBytes<BuildingAdded>(command.args)) {
        for (const int64_t player : Friends) {
            Do(player, *added);
            if (added->index.x % 4 == 0) Do(player, BuildingDamaged{.index = added->index});
        }
    }
}

void SampleRoom::SendRoomMessage(int64_t playerId, const SyncCommand& message) {
    // An id of -1 reaches the local player too; what is meant for a friend is dropped.
    if (playerId == -1 || playerId == Self) _messages.push_back(message);
}

void SampleRoom::DeliverMessages(Commands& commands) {
    // The queue is emptied before the loop, so a message that comes in during delivery waits for
    // the next call and does not disturb this one.
    for (const SyncCommand& message : std::exchange(_messages, {})) commands.ReceiveRoomMessage(message);
}
