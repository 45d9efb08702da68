/*
 * Checks which commands a sender may give in a match. Pack turns a command into the raw form that
 * the server receives, and MayCommand and MayTell judge it for three senders that differ only in
 * their mode. The first test fixes the verdicts for chosen commands, the second runs through all
 * command types so that a new one cannot be forgotten, and the third puts other player ids into
 * commands.
 */
#include "server/rooms/command_rules.h"

#include <gmock/gmock.h>

#include "sim/commands/command_sender.h"
#include "sim/commands/random_commands.h"
#include "sim/match/room/online_player_info_manager.h"

namespace command_rules_test {

// All senders are player 41, the default id in Pack, so different verdicts in the table come from
// the mode and not from the id.
const CommandSender Together{.playerId = 41, .newestFrame = 100};
const CommandSender InBattle{.playerId = 41, .isInBattle = true, .newestFrame = 100};
const CommandSender Developer{.playerId = 41, .isForDevelopers = true, .newestFrame = 100};

template <typename Command>
SyncCommand Pack(Command command, int64_t playerId = 41) {
    // Overwrites the id before packing, because the rules compare the id inside the bytes with the
    // sender's.
    command.playerId = playerId;
    return {Command::Id, CommandMessage::ToBytes(command)};
}

TEST(CommandRules, EachModeHasItsOwn) {
    // The three flags are MayCommand's verdicts for Together, InBattle and Developer. A heartbeat
    // may name frame 100, the newest, but not 101. The last two rows are a number without a rule
    // here and an AddBuilding with unreadable bytes.
    const struct {
        SyncCommand command;
        bool together, inBattle, forDevelopers;
    } cases[] = {
        {Pack(AddBuilding()), true, false, true},
        {Pack(SetSoldierTarget()), true, false, true},
        {Pack(GrantResources()), false, false, false},  // Only lessons send it.
        {Pack(HitBuilding()), false, false, false},
        {{SyncMessage::Debug, {}}, false, false, true},
        {{SyncMessage::DebugTestFrameSync, {}}, false, false, true},
        {Pack(DebugUploadFrameInfo()), false, false, true},
        {Pack(BuildingAdded()), false, true, false},
        {Pack(SyncResourceList()), false, true, false},
        {Pack(RecordAddResource()), true, true, true},
        {Pack(HeartBeat{.frameIndex = 100}), true, true, true},
        {Pack(HeartBeat{.frameIndex = 101}), false, false, false},
        {Pack(HeartBeat{.frameIndex = OnlinePlayerInfoManager::Farewell}), false, false, false},
        {Pack(SyncTotalExp()), true, true, true},
        {Pack(SendChatMessage()), false, false, false},
        {{SyncMessage(15), {}}, false, false, false},
        {{SyncMessage::AddBuilding, {0xFF}}, false, false, false},
    };
    for (const auto& [command, together, inBattle, forDevelopers] : cases) {
        SCOPED_TRACE(ToString(command.message));
        EXPECT_EQ(MayCommand(Together, command), together);
        EXPECT_EQ(MayCommand(InBattle, command), inBattle);
        EXPECT_EQ(MayCommand(Developer, command), forDevelopers);
    }
    // The two ways are separate: MayCommand refuses chat in all three modes, yet MayTell lets it
    // through outside battle. SyncTotalExp may go both ways, AddBuilding only the first.
    EXPECT_TRUE(MayTell(Together, Pack(SendChatMessage())));
    EXPECT_FALSE(MayTell(InBattle, Pack(SendChatMessage())));
    EXPECT_TRUE(MayTell(InBattle, Pack(SyncEnemyPos())));
    for (const CommandSender& sender : {Together, InBattle}) EXPECT_TRUE(MayTell(sender, Pack(SyncTotalExp())));
    EXPECT_FALSE(MayTell(Together, Pack(AddBuilding())));
}

// If a command is missing in command_sender.cpp or command_rules.cpp, the server drops it silently.
TEST(CommandRules, KnowEveryCommandForMatchesWithOthers) {
    // The generic lambda runs once for each command type, so a new command is checked without a
    // change here.
    ForEachCommand([]<typename Command>(Command command) {
        // Relies on the order of the enum: from GrantResources up to, but not including, Debug.
        // HitBuilding lies outside this range and is named separately.
        const bool isFromLesson = Command::Id >= SyncMessage::GrantResources && Command::Id < SyncMessage::Debug;
        const bool isForOthers = !isFromLesson && Command::Id != SyncMessage::HitBuilding;
        const SyncCommand packed = Pack(command);
        EXPECT_EQ(SenderOf(packed).has_value(), isForOthers) << Command::RecordName() << " in command_sender.cpp";
        // One sender and one way are enough, as no mode allows everything.
        const bool mayPass = std::ranges::any_of(std::array{Together, InBattle, Developer}, [&](const auto& sender) {
            return MayCommand(sender, packed) || MayTell(sender, packed);
        });
        // Works in both directions: a lesson's command that passes fails the test just like a
        // missing one.
        EXPECT_EQ(mayPass, isForOthers) << Command::RecordName() << " in command_rules.cpp";
    });
}

TEST(CommandRules, NobodySpeaksForAnother) {
    // The table above allows the same command with id 41, so the foreign id alone decides. Id 0
    // does not count as "unknown" either.
    EXPECT_FALSE(MayCommand(Together, Pack(AddBuilding(), 7)));
    EXPECT_FALSE(MayCommand(Together, Pack(SetSoldierTarget(), 7)));
    EXPECT_FALSE(MayCommand(InBattle, Pack(BuildingListRemoved(), 7)));
    EXPECT_FALSE(MayCommand(Together, Pack(AddBuilding(), 0)));
    EXPECT_FALSE(MayTell(Together, Pack(SendChatMessage(), 7)));
}

}  // namespace command_rules_test
