/*
 * Feeds commands to a BattleRecord and asks along the way whether the player counts as lost. Note
 * turns a typed command into its id and bytes, the form the record reads. The tests cover two ways
 * to lose: a long gap since the last heartbeat, and a much shorter one once the headquarters has
 * fallen.
 */
#include "sim/match/room/battle_record.h"

#include <gtest/gtest.h>

#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

namespace battle_record_test {

constexpr int LongestSilence = 1200;

template <typename Command>
void Note(BattleRecord& record, const Command& command, int frame = 0) {
    record.Note({Command::Id, CommandMessage::ToBytes(command)}, frame);
}

TEST(BattleRecord, SilenceLosesAfterItsTime) {
    BattleRecord record;
    Note(record, HeartBeat{.frameIndex = 10});
    Note(record, HeartBeat{.frameIndex = 5});  // This one arrived late.
    // If the late 5 replaced the 10, the silence here would be 1205 frames, which is above the
    // limit.
    EXPECT_FALSE(record.IsLostAt(1210, LongestSilence));
    EXPECT_FALSE(record.IsLostAt(1219, LongestSilence)) << "only at frames at which all ask";
    EXPECT_TRUE(record.IsLostAt(1220, LongestSilence));
    // A limit of 0 turns off the loss by silence.
    EXPECT_FALSE(record.IsLostAt(1220, 0));
}

TEST(BattleRecord, AFallenHeadquartersLosesAsSoonAsHeFallsSilent) {
    BattleRecord record;
    Note(record, BuildingAdded{.configId = 3, .index = {8, 8}});
    Note(record, BuildingAdded{.index = {5, 5}});
    Note(record, BuildingAdded{.index = {8, 8}});
    Note(record, HeartBeat{.frameIndex = 99});
    Note(record, BuildingDamaged{.index = {8, 8}});
    EXPECT_FALSE(record.IsLostAt(120, LongestSilence));
    // The building at 8, 8 was first added with configId 3, and its damage is no fall of the
    // headquarters, even after the second add.
    EXPECT_FALSE(record.FellAt());
    Note(record, BuildingDamaged{.index = {5, 5}}, 99);
    Note(record, BuildingDamaged{.index = {8, 8}}, 101);
    EXPECT_EQ(record.FellAt(), 99);
    EXPECT_FALSE(record.IsLostAt(110, LongestSilence));
    EXPECT_TRUE(record.IsLostAt(120, LongestSilence));
    Note(record, BuildingAdded{.index = {5, 5}});  // This building is known already, and remains damaged.
    EXPECT_TRUE(record.IsLostAt(120, LongestSilence));
    Note(record, BuildingRecovered{.index = {5, 5}});
    EXPECT_FALSE(record.IsLostAt(120, LongestSilence));
    Note(record, BuildingListRemoved{.indexList = {{8, 8}, {5, 5}}});
    Note(record, BuildingRecovered{.index = {5, 5}});
    // The removal made the record forget the building, so a recovery there changes nothing until
    // it is added anew.
    EXPECT_TRUE(record.IsLostAt(120, LongestSilence));
    Note(record, BuildingAdded{.index = {5, 5}});
    EXPECT_FALSE(record.IsLostAt(120, LongestSilence));

    BattleRecord late;  // This player has not built anything yet.
    EXPECT_FALSE(late.IsLostAt(30, LongestSilence));
}

}  // namespace battle_record_test
