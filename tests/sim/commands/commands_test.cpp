#include "sim/commands/commands.h"

#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <set>

#include "sim/commands/random_commands.h"
#include "sim/match/test_match.h"
#include "support/expected_log.h"
#include "support/source_folder.h"

namespace commands_test {

using testing::ElementsAre;
using Bytes = std::vector<uint8_t>;

template <typename Command>
Bytes Wire(const Command& command, int numberSize = 2) {
    return ToWire({Command::Id, CommandMessage::ToBytes(command)}, numberSize);
}

TEST(Commands, TravelAsTheyAlwaysDid) {
    EXPECT_EQ(Wire(AddBuilding{.configId = 101, .index = {5, 7}}),
              (Bytes{0x00, 0x00, 0x10, 0x65, 0x1A, 0x04, 0x08, 0x05, 0x10, 0x07}));
    EXPECT_EQ(Wire(AddBuilding{}), (Bytes{0x00, 0x00, 0x1A, 0x00}));  // A tile is written even if it is (0, 0).
    EXPECT_EQ(Wire(ClickMilitaryButton{}), (Bytes{21, 0}));
    EXPECT_EQ(Wire(HeartBeat{}), (Bytes{0xD2, 0x07}));
    EXPECT_EQ(Wire(SendChatMessage{}, 4), (Bytes{0xB8, 0x0B, 0, 0}));
    EXPECT_EQ(Wire(AddHeroBuff{.target = ""}), (Bytes{12, 0, 26, 0}));
    EXPECT_EQ(Wire(AddHeroBuff{}), (Bytes{12, 0}));
    EXPECT_EQ(Wire(RepairBuildingList{.indexList = {{1, 0}, {0, 0}}}), (Bytes{2, 0, 0x12, 2, 8, 1, 0x12, 0}));
    EXPECT_EQ(Wire(CutInLine{.index = {-1, 0}}),
              (Bytes{28, 0, 0x12, 11, 8, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 1}));

    EXPECT_FALSE(FromWire(Bytes{1}));
    EXPECT_FALSE(FromWire(Bytes{1, 0, 1, 0}, 4));
    EXPECT_EQ(FromWire(Bytes{0xD2, 0x07, 8})->args, Bytes{8});
}

// The fields of each message of syncCommand.proto.
std::map<std::string, std::vector<std::string>> ReadSchema() {
    std::map<std::string, std::vector<std::string>> messages;
    std::ifstream file(SourceFolder() / "src/sim/commands/syncCommand.proto");
    std::string message;
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::vector<std::string> parts{std::istream_iterator<std::string>(words), {}};
        if (line.starts_with("message")) messages[message = parts[1]];
        if (line.starts_with("  ")) messages[message].push_back(parts[parts.size() - 3]);
    }
    return messages;
}

TEST(Commands, HaveTheFieldsOfTheirMessages) {
    const auto schema = ReadSchema();
    std::set<std::string> carried = {"Index", "ResPair", "EnemyCount"};
    std::set<SyncMessage> numbers;
    RandomFields random(1);
    ForEachCommand([&]<typename Command>(Command command) {
        std::vector<std::string> fields;
        ForEachField<Command>([&](auto field) { fields.emplace_back(field.name); });
        EXPECT_EQ(fields, schema.at(std::string(Command::Message)));
        carried.emplace(Command::Message);
        EXPECT_TRUE(numbers.insert(Command::Id).second) << Command::RecordName();

        random.Fill(command);
        const Bytes bytes = CommandMessage::ToBytes(command);
        EXPECT_EQ(CommandMessage::ToBytes(*CommandMessage::FromBytes<Command>(bytes)), bytes);
    });
    EXPECT_EQ(carried.size(), schema.size()) << "a message that no command carries";
}

// Handles the commands for which the match has no handler, and remembers them.
struct Listening : ControllerBasic {
    explicit Listening(Scope& match) : ControllerBasic(match) {
        ForEachCommand([&]<typename Command>(Command) {
            if (match.Need<Commands>().IsHandled(Command::Id)) return;
            match.Need<Commands>().Handle<Command>([this](const Command& command) {
                heard.emplace_back(Command::RecordName());
                sender = command.playerId;
            });
        });
    }
    std::vector<std::string> heard;
    int64_t sender = -1;
};

TEST(Commands, TakeTheWayOfTheirKind) {
    TestMatch match({.players = {{.PlayerId = 7}}, .localPlayerId = 7});
    const auto& listening = match.Add<Listening>();
    auto& commands = match.Need<Commands>();
    EXPECT_TRUE(commands.Send(HitBuilding{}));
    EXPECT_TRUE(commands.Send(HeartBeat{}));
    EXPECT_FALSE(commands.Send(BuildingAdded{}));    // Only battles use this command.
    EXPECT_FALSE(commands.Send(SendChatMessage{}));  // This one is never part of a frame.
    EXPECT_THAT(listening.heard, ElementsAre());
    match.Run(1);
    EXPECT_THAT(listening.heard, ElementsAre("HitBuilding", "HeartBeat"));
    EXPECT_EQ(listening.sender, 7);

    const ExpectedLog stranger("its sender does not play"), malformed("malformed");
    const ExpectedLog unknown("No handle method for: 500");
    const auto fromFrame = [](auto command) { return SyncCommand{command.Id, CommandMessage::ToBytes(command)}; };
    commands.Apply({fromFrame(HitBuilding{.playerId = 8}),
                    fromFrame(SendChatMessage{.playerId = 7}),
                    fromFrame(BuildingAdded{.playerId = 7}),
                    {HitBuilding::Id, {0xFF}},
                    {SyncMessage(500)}});
    commands.ReceiveRoomMessage(fromFrame(HitBuilding{.playerId = 7}));
    EXPECT_EQ(listening.heard.size(), 2u);
    commands.ReceiveRoomMessage(fromFrame(SendRoomSignal{.playerId = 7}));
    EXPECT_EQ(listening.heard.back(), "SendRoomSignal");

    commands.Stop();
    EXPECT_FALSE(commands.Send(HitBuilding{}));
}

}  // namespace commands_test
