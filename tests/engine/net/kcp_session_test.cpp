/*
 * Checks KcpSession and the DatagramCoder it works with in simulated time, so that no result
 * depends on a real clock or network. Talk joins a client and a server by two SimulatedLines: what
 * one session sends goes into a line, and Run hands it to the other when it is due, updates both
 * and gathers the server's messages. Other tests go past the lines and give captured or handmade
 * datagrams straight to a session or coder. Those bytes follow the fixed format, so a change of
 * the format breaks them.
 */
#include "engine/net/kcp_session.h"

#include <gmock/gmock.h>
#include <zlib.h>

#include <string>

#include "engine/net/mangler.h"
#include "engine/net/simulated_line.h"

namespace kcp_session_test {

using Bytes = std::vector<uint8_t>;
using Faults = SimulatedLine::Faults;

// Byte i is number * 31 + i, cut to eight bits: number 2 begins with 62, 63, 64. As 31 is odd,
// numbers below 256 give different first bytes, so messages in the wrong order are noticed.
Bytes MessageOf(int number, size_t size) {
    Bytes message(size);
    for (size_t i = 0; i < size; ++i) message[i] = uint8_t(size_t(number) * 31 + i);
    return message;
}

// Takes two digits at a time, so their number must be even: with an odd one, remove_prefix(2)
// would reach beyond the last digit.
Bytes FromHex(std::string_view digits) {
    Bytes bytes;
    for (; !digits.empty(); digits.remove_prefix(2))
        bytes.push_back(uint8_t(std::stoi(std::string(digits.substr(0, 2)), nullptr, 16)));
    return bytes;
}

// Two sessions, connected by simulated lines with the given faults.
struct Talk {
    // The offset gives the way back faults of its own, instead of the same ones in step.
    explicit Talk(Faults faults, int seed = 1) : there(faults, seed), back(faults, seed + 1000) {}

    // Time moves in steps of 10 ms, so now stays a multiple of ten, and Run(25) would end at 30.
    void Run(uint32_t milliseconds) {
        for (const uint32_t end = now + milliseconds; now < end; now += 10) {
            while (const auto datagram = there.Receive(now)) server.Receive(*datagram, now);
            while (const auto datagram = back.Receive(now)) client.Receive(*datagram, now);
            if (now % KcpSession::UpdateInterval == 0) {
                client.Update(now);
                server.Update(now);
            }
            // NextSize gives an optional, so that an empty message, of size 0, is still read. The
            // loop ends when no complete message is waiting.
            while (const auto size = server.NextSize()) {
                arrived.push_back(server.NextMessage().value());
                EXPECT_EQ(arrived.back().size(), size);
            }
        }
    }

    // The sessions' callbacks use now and the lines through this. So these stand before the
    // sessions, to exist first and to go last, and a Talk must stay where it was made.
    uint32_t now = 0;
    SimulatedLine there, back;
    KcpSession client{42, [this](auto datagram) { there.Send(datagram, now); }};
    KcpSession server{42, [this](auto datagram) { back.Send(datagram, now); }};
    std::vector<Bytes> arrived;
};

// All peers rely on this format.
TEST(KcpSession, BeginsWithTheseBytes) {
    Bytes sent;
    KcpSession session(42, [&](auto datagram) { sent.assign(datagram.begin(), datagram.end()); });
    // The 46 bytes are a checksum of 4, a number of 4, a kind of 2, a size of 2, the KCP header of
    // 24 and the message of 10. The size, 0x24 = 36, counts itself, the header and the message.
    // Send lets the datagram go at once, without an Update.
    session.Send(Bytes{0, 3, 0, 0, 0, 0, 0, 0, 3, 0xE8}, 0);
    ASSERT_EQ(sent.size(), 46u);
    // Numbers have their lowest byte first: 0x2A, 0, 0, 0 is conversation 42, and the final 0, 2
    // is a window of 512.
    EXPECT_THAT(Bytes(sent.begin(), sent.begin() + 20), testing::ElementsAre(0x94, 0xCD, 0x62, 0x41, 0, 0, 0, 0, 0xF1,
                                                                             0, 0x24, 0, 0x2A, 0, 0, 0, 0x51, 0, 0, 2));
    EXPECT_EQ(KcpSession::ConversationOf(sent), 42u);
}

TEST(KcpSession, EverythingArrivesOnceAndInOrder) {
    const std::vector<std::pair<const char*, Faults>> lines = {
        {"a good line", {}},
        {"a bad one", {.lost = 20, .doubled = 20, .damaged = 5, .delay = 50, .jitter = 200}},
        {"a terrible one", {.lost = 50, .delay = 20, .jitter = 50}}};
    for (const auto& [name, faults] : lines) {
        for (int seed = 1; seed <= 10; ++seed) {
            SCOPED_TRACE(std::string(name) + ", seed " + std::to_string(seed));
            Talk talk(faults, seed);
            std::vector<Bytes> sent;
            for (int number = 0; number < 200; ++number) {
                // Message 0 is empty, and numbers 49, 99, 149 and 199 have 5000 bytes, which takes
                // several segments.
                sent.push_back(MessageOf(number, number % 50 == 49 ? 5000 : size_t(number)));
                talk.client.Send(sent.back(), talk.now);
                talk.Run(20);
            }
            // Sending took 4 s. Another minute lets the resent segments get through, and also the
            // confirmations, whose way back is just as bad.
            talk.Run(60'000);
            ASSERT_EQ(talk.arrived, sent);
            EXPECT_EQ(talk.client.Unconfirmed(), 0u);
        }
    }
}

TEST(KcpSession, TakesTheLongestMessageAndNoLonger) {
    Talk talk({.lost = 10});
    const Bytes longest = MessageOf(1, KcpSession::LargestMessage);
    talk.client.Send(longest, 0);
    // One byte more is refused as a whole: in the end, just the longest message has arrived.
    EXPECT_THROW(talk.client.Send(Bytes(longest.size() + 1), 0), std::length_error);
    talk.Run(10'000);
    EXPECT_THAT(talk.arrived, testing::ElementsAre(longest));
}

// It takes less than 1 Mbit/s, so that others on a slow line need not wait.
TEST(KcpSession, ALongMessageLeavesRoomOnTheLine) {
    Talk talk({.delay = 20});
    talk.client.Send(MessageOf(1, 100 * 1024), talk.now);
    // Each round measures what went out in 200 ms, where 25,000 bytes are 1 Mbit/s. So the 102,400
    // bytes need at least five rounds, and the limit of 1,800 ms below allows eight.
    for (size_t before = 0; talk.arrived.empty(); before = talk.there.size) {
        talk.Run(200);
        ASSERT_LT(talk.there.size - before, 25'000u);
    }
    EXPECT_LT(talk.now, 1'800u) << "clients give up a connection that is silent for 2 s";
}

// If one of three datagrams is lost, it is restored at once, without being sent again.
TEST(KcpSession, TheParityBringsBackWhatWasLost) {
    std::vector<Bytes> datagrams;
    KcpSession client(1, [&](auto datagram) { datagrams.emplace_back(datagram.begin(), datagram.end()); });
    // The lengths 10, 11 and 12 differ, so the length must be restored too. The parity follows the
    // third packet as the fourth datagram.
    for (int number = 0; number < 3; ++number) client.Send(MessageOf(number, size_t(10 + number)), 0);
    ASSERT_EQ(datagrams.size(), 4u);
    for (size_t lost = 0; lost < 3; ++lost) {
        KcpSession server(1, [](auto) {});
        for (size_t i = 0; i < datagrams.size(); ++i) EXPECT_TRUE(i == lost || server.Receive(datagrams[i], 0));
        for (int number = 0; number < 3; ++number)
            EXPECT_EQ(server.NextMessage(), MessageOf(number, size_t(10 + number)));
    }
}

// These bytes come from another implementation of KCP, with the same settings.
TEST(KcpSession, ReadsWhatAnotherImplementationHasWritten) {
    const std::vector<Bytes> datagrams = {
        FromHex("7b640ba100000000f1001d002a00000051000002000000000000000000000000030000006f6e65"),
        FromHex("4ddb49c801000000f10026002a000000510000020000000001000000000000000c00000074776f20616e64206d6f7265"),
        FromHex("e571eb7d02000000f1001f002a00000051000002110000000200000000000000050000007468726565"),
        FromHex("b61c373803000000f20024002a000000510000021100000003000000000000000a0000006f717845046e64206d6f7265")};
    // The last round leaves out the parity, which must not matter when the three packets have
    // come.
    for (size_t lost = 0; lost < datagrams.size(); ++lost) {
        KcpSession session(42, [](auto) {});
        for (size_t i = 0; i < datagrams.size(); ++i) EXPECT_TRUE(i == lost || session.Receive(datagrams[i], 0));
        for (const std::string_view expected : {"one", "two and more", "three"})
            EXPECT_EQ(session.NextMessage(), Bytes(expected.begin(), expected.end())) << "without datagram " << lost;
    }
}

// The datagram that a peer makes of a packet or a parity. It may be larger than those of this end.
Bytes DatagramOf(uint8_t number, uint8_t kind, const Bytes& content) {
    // Byte 4 holds the number and byte 8 the kind. The checksum covers everything from byte 4 on,
    // so it is computed after the content is in place and then written into the first four bytes,
    // lowest first.
    Bytes datagram = {0, 0, 0, 0, number, 0, 0, 0, kind, 0};
    datagram.insert(datagram.end(), content.begin(), content.end());
    const auto checksum = uint32_t(crc32(0, &datagram[4], uInt(datagram.size() - 4)));
    for (size_t place = 0; place < 4; ++place) datagram[place] = uint8_t(checksum >> 8 * place);
    return datagram;
}

TEST(DatagramCoder, ReadsLargeAndSmallDatagramsOfOneGroup) {
    const std::vector<Bytes> packets = {MessageOf(1, 1488), MessageOf(2, 3), MessageOf(3, 700)};
    std::vector<Bytes> datagrams;
    // The parity is the XOR of the contents, the shorter ones taken as padded with zeros up to the
    // longest, 1488 + 2 = 1490 bytes. The size field of that one is 0xD2, 0x05.
    Bytes parity(1490);
    for (const Bytes& packet : packets) {
        const size_t size = packet.size() + 2;
        Bytes content = {uint8_t(size), uint8_t(size >> 8)};
        content.insert(content.end(), packet.begin(), packet.end());
        for (size_t i = 0; i < size; ++i) parity[i] ^= content[i];
        datagrams.push_back(DatagramOf(uint8_t(datagrams.size()), 0xF1, content));
    }
    datagrams.push_back(DatagramOf(3, 0xF2, parity));
    for (size_t lost = 0; lost < datagrams.size(); ++lost) {
        DatagramCoder coder;
        std::vector<Bytes> received;
        const auto receive = [&](auto packet) { received.emplace_back(packet.begin(), packet.end()); };
        for (size_t i = 0; i < datagrams.size(); ++i) EXPECT_TRUE(i == lost || coder.Decode(datagrams[i], receive));
        // A packet can be restored only when the parity has come, thus after the others: without
        // datagram 0, message 1 is the last to come out.
        EXPECT_THAT(received, testing::UnorderedElementsAreArray(packets)) << "without datagram " << lost;
    }
    EXPECT_FALSE(DatagramCoder().Decode(DatagramOf(3, 0xF2, Bytes(1491)), [](auto) {})) << "too large";
}

// The peer never marks a segment as the last one of its message.
TEST(KcpSession, NoMessageIsLongerThanItMayBe) {
    Talk talk({});
    DatagramCoder coder;
    // From byte 5 on, the segments claim that 254 more follow, and none has the 0 that would end a
    // message. The length of 476 is written as 0xDC, 1.
    for (int number = 0; number < 500; ++number) {
        Bytes packet(Kcp::LargestPacket);
        // The session refuses the first packet: 255 more segments are too many.
        packet[0] = 42, packet[4] = 81, packet[5] = number == 0 ? 255 : 254;
        packet[12] = uint8_t(number), packet[13] = uint8_t(number >> 8);
        packet[20] = uint8_t(476 & 255), packet[21] = 476 >> 8;
        const auto receive = [&](auto datagram) { talk.server.Receive(datagram, 0); };
        coder.Encode(packet, receive);
        // The refused segment must not have used up its number: number 0 comes again, now with
        // 254.
        packet[5] = 254;
        if (number == 0) coder.Encode(packet, receive);
    }
    ASSERT_EQ(talk.server.NextMessage()->size(), KcpSession::LargestMessage);
    EXPECT_FALSE(talk.server.NextMessage());
}

// The peer keeps confirming only the last segment, as if all the others were lost.
TEST(KcpSession, NobodyCanMakeItFloodTheLine) {
    Talk talk({});
    for (int number = 0; number < 200; ++number)
        talk.server.Send(MessageOf(number, Kcp::LargestPacket - Kcp::HeaderSize), 0);
    // Time stays at 0 and Update is not called, so whatever goes out after this is set off by the
    // confirmations.
    const int once = talk.back.count;
    Bytes lastHasCome(Kcp::HeaderSize);
    // This is a confirmation (82) with a window of 2 * 256 = 512, for segment 199, the last of 200
    // counted from 0.
    lastHasCome[0] = 42, lastHasCome[4] = 82, lastHasCome[7] = 2, lastHasCome[12] = 199;
    DatagramCoder coder;
    for (int i = 0; i < 1000; ++i) coder.Encode(lastHasCome, [&](auto datagram) { talk.server.Receive(datagram, 0); });
    EXPECT_GT(talk.back.count, 2 * once);
    EXPECT_LT(talk.back.count, 7 * once);
}

TEST(KcpSession, RubbishDoesNoHarm) {
    Mangler mangler(5);
    int damaged = 0;
    for (int round = 0; round < 200; ++round) {
        Talk talk({});
        DatagramCoder coder;
        for (int i = 0; i < 50; ++i) {
            const Bytes packet = mangler.AnyPacket(42);
            // The coder adds a valid checksum, so that the rubbish gets as far as KCP. The bare
            // packet is offered next, and its refusals are counted.
            coder.Encode(packet, [&](auto datagram) { talk.server.Receive(datagram, talk.now); });
            damaged += !talk.server.Receive(packet, talk.now);
            // With segments of its own under way, the server has something that a false
            // confirmation can hit.
            talk.server.Send(packet, talk.now);
        }
        talk.Run(200);
    }
    EXPECT_GT(damaged, 0);
}

}  // namespace kcp_session_test
