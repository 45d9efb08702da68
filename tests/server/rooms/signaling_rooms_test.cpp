/*
 * Drives a SignalingRooms object directly, with plain numbers as connections and JSON texts as
 * messages, and compares the messages it hands back for sending. The first test follows members of
 * a room from registration through messages to leaving, the second collects the input that must
 * throw. Both depend on the order of their calls, because each call changes the rooms that the
 * next one meets.
 */
#include "server/rooms/signaling_rooms.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace signaling_rooms_test {

using testing::ElementsAre;
using testing::IsEmpty;

MATCHER_P2(Sent, connection, text, "") { return arg.connection == connection && arg.text == text; }

std::string Register(const char* room, const char* id, bool isHost) {
    return std::string(R"({"type":"register","roomId":")") + room + R"(","clientId":")" + id + R"(","isHost":)" +
           (isHost ? "true}" : "false}");
}

TEST(SignalingRooms, BringHostAndClientsTogether) {
    SignalingRooms rooms;
    EXPECT_THAT(rooms.Receive(1, Register("hall", "ann", false)), IsEmpty());
    EXPECT_THAT(rooms.Receive(2, Register("hall", "host", true)),
                ElementsAre(Sent(2, R"({"type":"join","clientId":"ann"})")));
    EXPECT_THAT(rooms.Receive(3, Register("hall", "bob", false)),
                ElementsAre(Sent(2, R"({"type":"join","clientId":"bob"})")));
    // Another room may use the id "bob" again, so a mix-up between rooms would show in the answers
    // below.
    rooms.Receive(4, Register("barn", "bob", true));

    // The receiver gets the real sender's id.
    const char* const toHost = R"({"type":"msg","clientId":"host","desc":null,"candidate":null})";
    EXPECT_THAT(rooms.Receive(3, toHost),
                ElementsAre(Sent(2, R"({"type":"msg","clientId":"bob","desc":null,"candidate":null})")));
    EXPECT_THAT(rooms.Receive(3, R"({"type":"msg","clientId":"ann"})"), IsEmpty()) << "clients only talk to their host";
    EXPECT_THAT(rooms.Leave(3), ElementsAre(Sent(2, R"({"type":"leave","clientId":"bob"})")));
    EXPECT_THAT(rooms.Leave(3), IsEmpty());
}

TEST(SignalingRooms, RefuseWhoMisbehaves) {
    SignalingRooms rooms;
    rooms.Receive(1, Register("hall", "host", true));
    // In turn: a second host, an id already in the room, an empty room name, broken JSON, and a
    // text one byte too long.
    for (const std::string& text :
         {Register("hall", "other", true), Register("hall", "host", false), Register("", "x", false), std::string("{"),
          std::string(SignalingRooms::LongestMessage + 1, ' ')})
        EXPECT_THROW(rooms.Receive(2, text), std::invalid_argument);
    EXPECT_THROW(rooms.Receive(1, Register("hall", "host", true)), std::invalid_argument);
    // The host and connections 2 to MostMembers fill the room exactly. Connection 2 was refused
    // above and must still be able to join.
    for (int client = 2; client <= int(SignalingRooms::MostMembers); ++client)
        rooms.Receive(client, Register("hall", std::to_string(client).c_str(), false));
    EXPECT_THROW(rooms.Receive(1000, Register("hall", "late", false)), std::invalid_argument);
}

}  // namespace signaling_rooms_test
