#include <gmock/gmock.h>

#include <cstdlib>
#include <sstream>

#include "online/multiplayer/bad_relay.h"
#include "online/multiplayer/room_member.h"
#include "server/rooms/room_server.h"
#include "sim/match/match_end.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/short_war.h"
#include "sim/match/test_match.h"

// Matches over real sockets, on clocks that run faster, through a network that no player would put up with.

namespace room_match_test {

constexpr SimulatedLine::Faults BadLine = {.lost = 20, .doubled = 20, .damaged = 2, .delay = 20, .jitter = 200};

std::string SharedLinesAt(int tick, const MatchRecord& record, const Configurator& tables) {
    AloneInApp alone(record, tables);
    Match again(alone.app, record.setup, alone.server);
    ShortWar::Begin(again);
    while (again.Need<FrameSyncService>().CurrentFrameIndex() < tick) again.Update(0.1, 1);
    return again.Dump();
}

// Both run again from what they have recorded, for the matches themselves have gone on.
std::string FirstDifference(int tick, const Match& one, const Match& other, const Configurator& tables) {
    std::istringstream lines(SharedLinesAt(tick, one.Record(), tables)),
        others(SharedLinesAt(tick, other.Record(), tables));
    for (std::string line, otherLine; std::getline(lines, line) && std::getline(others, otherLine);) {
        if (line != otherLine && !line.ends_with(" own")) return line + " and " + otherLine;
    }
    return "nothing that their records show";
}

class RoomMatch : public testing::Test {
protected:
    explicit RoomMatch(int playerCount = 4) {
        for (int player = 1; player <= playerCount; ++player) {
            room.PlayerList.push_back({.PlayerId = player});
            server.NoteHost(player, 0x7F000001);
        }
        running = server.Begin(room);
        for (int player = 1; player <= playerCount; ++player) Join(player);
        AwaitStart();
    }

    void Join(int player) {
        MatchSetup setup = ShortWar::SetupFor(tables, int(room.PlayerList.size()));
        setup.localPlayerId = player;
        members[player] = std::make_unique<RoomMember>(time, tables, room, setup);
    }

    void AwaitStart() {
        for (auto& [player, member] : members) {
            while (!member->HasLoaded()) {
                for (auto& [otherPlayer, other] : members) {
                    if (!other->match) other->HasLoaded();
                }
                std::this_thread::sleep_for(std::chrono::microseconds(200));
            }
            if (member->match) continue;
            member->match.emplace(member->app, member->setup, *member->room);
            ShortWar::Begin(*member->match);
        }
    }

    // Each plays for himself, as fast as his frames come. False once somebody's match has parted from the others.
    template <typename Condition>
    bool PlayUntil(Condition isEnough) {
        while (!isEnough() && !HasFailure()) {
            bool isIdle = true;
            for (auto& [player, member] : members) {
                if (!member->RunTick()) continue;
                isIdle = false;
                Compare(*member);
                ShortWar::Play(*member->match, member->Tick());
            }
            if (isIdle) std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return !HasFailure();
    }

    void Compare(const RoomMember& member) {
        const auto tick = size_t(member.Tick());
        const uint64_t hash = member.match->Hash().SharedValue();
        if (tick == hashes.size()) hashes.push_back({hash, &member});
        if (hash == hashes.at(tick).hash) return;
        ADD_FAILURE() << "players " << hashes[tick].member->setup.localPlayerId << " and " << member.setup.localPlayerId
                      << " part in tick " << tick << ": "
                      << FirstDifference(int(tick), *hashes[tick].member->match, *member.match, tables);
    }

    // All have come so far.
    auto AllAt(int tick) {
        return [this, tick] {
            return std::ranges::all_of(members, [tick](const auto& entry) { return entry.second->Tick() >= tick; });
        };
    }
    bool AreAllOver() const {
        return std::ranges::all_of(
            members, [](const auto& entry) { return entry.second->match->template Need<MatchEnd>().IsGameOver(); });
    }

    struct FirstHash {
        uint64_t hash;
        const RoomMember* member;
    };

    const ScaledTime time{8};
    const Configurator tables = ShortWar::Tables();
    RoomServer server{{.time = &time}};
    BadRelay relay{time, server.Port(), BadLine};
    RoomInfo room{.RoomId = 1, .Gaming = true, .TurnUrl = relay.Address()};
    std::shared_ptr<RunningMatch> running;
    std::map<int, std::unique_ptr<RoomMember>> members;  // By player.
    std::vector<FirstHash> hashes;                       // By tick, of whoever came there first.
};

TEST_F(RoomMatch, FourPlayersWithDifferentCardsNeverPart) {
    ASSERT_TRUE(PlayUntil([this] { return AreAllOver(); }));
    for (auto& [player, member] : members) EXPECT_TRUE(member->match->Need<MatchEnd>().IsGameWin());
    EXPECT_GT(members[1]->match->Need<SoldierModel>().Data().currentLevel, 10);
}

TEST_F(RoomMatch, ACutLineAndARestartLoseNobody) {
    ASSERT_TRUE(PlayUntil(AllAt(100)));
    const auto cutFor = [this](double seconds) {
        relay.SetCut(true);
        const double end = time.Seconds() + seconds;
        PlayUntil([&] { return time.Seconds() > end; });
        relay.SetCut(false);
    };
    cutFor(5);
    ASSERT_TRUE(PlayUntil([this] { return members[1]->room->IsInRoom(); }));
    cutFor(3);  // While he asks for what he has missed.
    ASSERT_TRUE(PlayUntil(AllAt(300)));

    members.erase(2);
    for (FirstHash& first : hashes) first.member = members[1].get();
    ASSERT_TRUE(PlayUntil(AllAt(400)));
    Join(2);
    AwaitStart();
    ASSERT_TRUE(PlayUntil(AllAt(600)));

    members[2]->match->Need<ChatMessages>().InputSendChatMessage("back again");
    const auto& heard = members[3]->match->Need<ChatMessages>().ChatMessageQueue();
    EXPECT_TRUE(PlayUntil([&] { return !heard.empty(); }));
    EXPECT_EQ(heard.back().Message, "back again");
}

}  // namespace room_match_test
