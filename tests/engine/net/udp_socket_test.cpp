/*
 * Checks the parsing of addresses and real sockets on the loopback interface. The sockets take
 * whatever port the system gives them, and the tests ask for it with Port. Receive returns at
 * once, with or without a datagram, so Wait comes before it.
 */
#include "engine/net/udp_socket.h"

#include <gmock/gmock.h>

#include <array>
#include <thread>

namespace udp_socket_test {

TEST(UdpAddress, OnlyANumericAddressWithAPortIsOne) {
    EXPECT_EQ(UdpAddress::Parse("127.0.0.1:4096"), (UdpAddress{0x7F000001, 4096}));
    EXPECT_EQ((UdpAddress{0x7F000001, 4096}).ToString(), "127.0.0.1:4096");
    for (const char* text :
         {"", ":", "localhost:1", "127.0.0.1", "127.0.0.1:", "127.0.0.1:70000", "127.0.0.1:1x", "1.2.3:4"})
        EXPECT_FALSE(UdpAddress::Parse(text)) << text;
}

TEST(UdpSocket, BringsDatagramsAndWakesWhoeverWaits) {
    const UdpSocket one({0x7F000001}), other({0x7F000001});
    std::array<uint8_t, 16> buffer;
    EXPECT_FALSE(other.Receive(buffer));
    const std::array<uint8_t, 3> sent = {1, 2, 3};
    one.Send({0x7F000001, uint16_t(other.Port())}, sent);
    other.Wait(10'000);
    const auto received = other.Receive(buffer);
    ASSERT_TRUE(received);
    EXPECT_EQ(received->from.port, one.Port());
    EXPECT_THAT(received->datagram, testing::ElementsAreArray(sent));

    // Wake may come before or during the Wait.
    const std::thread waker([&] { other.Wake(); });
    other.Wait(10'000);
    // The thread is const, but join is not. Without the join, its destructor would end the
    // program.
    const_cast<std::thread&>(waker).join();
    // The port is still taken, because one is alive.
    EXPECT_ANY_THROW(UdpSocket({0x7F000001, uint16_t(one.Port())}));
}

// A server may have several addresses. It must answer from the one that the device has written to.
TEST(UdpSocket, AnswersFromTheAddressThatWasReached) {
    const UdpSocket device({0x7F000001}), server;
    std::array<uint8_t, 16> buffer;
    const UdpAddress reached = {0x7F000002, uint16_t(server.Port())};
    device.Send(reached, std::array<uint8_t, 1>{1});
    server.Wait(10'000);
    const auto question = server.Receive(buffer);
    ASSERT_TRUE(question);
    server.Send(question->from, std::array<uint8_t, 1>{2});
    device.Wait(10'000);
    const auto answer = device.Receive(buffer);
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->from, reached);
}

}  // namespace udp_socket_test
