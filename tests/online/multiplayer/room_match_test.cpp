#include <gmock/gmock.h>

#include <sstream>

#include "engine/files/temporary_folder.h"
#include "online/multiplayer/bad_relay.h"
#include "online/multiplayer/battle_save.h"
#include "online/multiplayer/paced_time.h"
#include "online/multiplayer/room_member.h"
#include "server/rooms/room_server.h"
#include "sim/building/building_model.h"
#include "sim/match/match_end.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/short_war.h"
#include "sim/match/test_match.h"

// Matches over real sockets and very bad connections. Their clocks run faster than real time.

namespace room_match_test {

constexpr SimulatedLine::Faults BadLine = {.lost = 20, .doubled = 20, .damaged = 2, .delay = 20, .jitter = 200};

std::string StateAt(int tick, const MatchRecord& record, const Configurator& tables) {
    AloneInApp alone(record, tables);
    Match again(alone.app, record.setup, alone.server);
    again.Need<BattleHistory>().Restore(record.ownCommands);
    ShortWar::Begin(again);
    while (again.Need<FrameSyncService>().CurrentFrameIndex() < tick) again.Update(0.1, 1);
    return again.Dump();
}

// The first difference between two matches at this tick. Replays their records to find it.
std::string FirstDifference(int tick, const MatchRecord& one, const MatchRecord& other, const Configurator& tables) {
    const bool isSamePlayer = one.setup.localPlayerId == other.setup.localPlayerId;
    std::istringstream lines(StateAt(tick, one, tables)), others(StateAt(tick, other, tables));
    for (std::string line, otherLine; std::getline(lines, line) && std::getline(others, otherLine);) {
        if (line != otherLine && (isSamePlayer || !line.ends_with(" own"))) return line + " and " + otherLine;
    }
    return "nothing that their records show";
}

class RoomMatch : public testing::Test {
protected:
    explicit RoomMatch(int playerCount = 4, GameMode mode = GameMode::Cooperation) {
        room.GamingMode = mode;
        const char* waves = mode == GameMode::Battle ? "battle" : "very_short";
        tables.Change<EnemyGenerateConfig>([waves](EnemyGenerateConfig& wave) { wave.mode = waves; });
        for (int player = 1; player <= playerCount; ++player) room.PlayerList.push_back({.PlayerId = player});
        NoteHosts();
        running = server->Begin({.room = room, .rules = "the game's"});
        for (int player = 1; player <= playerCount; ++player) Join(player);
        AwaitStart();
    }

    void NoteHosts() {
        for (const PlayerInfo& player : room.PlayerList) server->NoteHost(player.PlayerId, 0x7F000001);
    }

    void RestartServer() {
        settings.port = server->Port();
        running.reset();
        server.reset();
        running = server.emplace(settings).TakeUpKept().at(0).match;
        NoteHosts();
    }

    void Join(int player) {
        MatchSetup setup = ShortWar::SetupFor(tables, int(room.PlayerList.size()));
        setup.localPlayerId = player;
        setup.mode = room.GamingMode;
        members[player] = std::make_unique<RoomMember>(time, tables, room, setup, folder / std::to_string(player));
    }

    void AwaitStart() {
        for (auto& [player, member] : members) {
            while (!member->HasLoaded()) {
                time.GoOn();
                for (auto& [otherPlayer, other] : members) {
                    if (!other->match) other->HasLoaded();
                }
                std::this_thread::sleep_for(std::chrono::microseconds(200));
            }
            if (member->match) continue;
            member->match.emplace(member->app, member->setup, *member->room);
            OpenBattleHistory(*member->match);
            ShortWar::Begin(*member->match);
        }
    }

    // Runs all matches until the condition holds. Returns false after a failure, such as a match that differs.
    template <typename Condition>
    bool PlayUntil(Condition isEnough) {
        constexpr double LongestMatch = 1800;  // In seconds of the room's clock.
        const double end = time.Seconds() + LongestMatch;
        while (!isEnough() && !HasFailure()) {
            time.GoOn();
            if (time.Seconds() > end) ADD_FAILURE() << "this match does not end";
            bool isIdle = true;
            for (auto& [player, member] : members) {
                if (!member->RunTick()) continue;
                isIdle = false;
                Play(*member->match, member->Tick());
                Compare(*member);
            }
            if (isIdle) std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return !HasFailure();
    }

    virtual void Play(Match& match, int tick) { ShortWar::Play(match, tick); }

    virtual void Compare(const RoomMember& member) { Compare(member, member.match->Hash().SharedValue(), hashes); }

    // For each tick, the hash of the match, and the player who reached the tick first.
    using Hashes = std::vector<std::pair<uint64_t, int>>;

    void Compare(const RoomMember& member, uint64_t hash, Hashes& known) {
        const auto tick = size_t(member.Tick());
        const int player = int(member.setup.localPlayerId);
        if (tick == known.size()) known.emplace_back(hash, player);
        const auto [firstHash, first] = known.at(tick);
        if (hash == firstHash) return;
        const MatchRecord record = killed.contains(first) ? killed.at(first) : members.at(first)->match->Record();
        ADD_FAILURE() << "players " << first << " and " << player << " part in tick " << tick << ": "
                      << FirstDifference(int(tick), record, member.match->Record(), tables);
    }

    // Ends the player's game without telling the server.
    void Kill(int player) {
        killed[player] = members.at(player)->match->Record();
        members.erase(player);
    }

    auto AllAt(int tick) {
        return [this, tick] {
            return std::ranges::all_of(members, [tick](const auto& entry) { return entry.second->Tick() >= tick; });
        };
    }
    bool AreAllOver() const {
        return std::ranges::all_of(
            members, [](const auto& entry) { return entry.second->match->template Need<MatchEnd>().IsGameOver(); });
    }

    const TemporaryFolder folder;
    PacedTime time{8};
    Configurator tables = ShortWar::Tables();
    RoomServerSettings settings{.journals = folder / "matches", .time = &time};
    std::optional<RoomServer> server{settings};
    BadRelay relay{time, server->Port(), BadLine};
    RoomInfo room{.RoomId = 1, .Gaming = true, .TurnUrl = relay.Address()};
    std::shared_ptr<RunningMatch> running;
    std::map<int, std::unique_ptr<RoomMember>> members;  // By player.
    std::map<int, MatchRecord> killed;
    Hashes hashes;
};

TEST_F(RoomMatch, FourPlayersWithDifferentCardsNeverPart) {
    ASSERT_TRUE(PlayUntil([this] { return AreAllOver(); }));
    for (auto& [player, member] : members) EXPECT_TRUE(member->match->Need<MatchEnd>().IsGameWin());
    // The level depends on the machine: on a busy one, orders arrive late.
    EXPECT_GT(members[1]->match->Need<SoldierModel>().Data().currentLevel, 3);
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
    cutFor(3);  // The connection breaks while the player requests the missed frames.
    ASSERT_TRUE(PlayUntil(AllAt(300)));

    members[1]->match->Need<ChatMessages>().InputSendChatMessage("to the north");
    ASSERT_TRUE(PlayUntil([this] { return !members[2]->match->Need<ChatMessages>().ChatMessageQueue().empty(); }));
    Kill(2);
    ASSERT_TRUE(PlayUntil(AllAt(400)));
    Join(2);
    AwaitStart();
    ASSERT_TRUE(PlayUntil(AllAt(600)));
    const auto& known = members[2]->match->Need<ChatMessages>().ChatMessageQueue();
    EXPECT_TRUE(std::ranges::count(known, "to the north", &ChatMessage::Message)) << "it was said before his restart";

    const auto& heard = members[3]->match->Need<ChatMessages>().ChatMessageQueue();
    double sayAt = 0;  // When to repeat the message, which is lost if the connection breaks at the same time.
    EXPECT_TRUE(PlayUntil([&] {
        if (time.Seconds() > sayAt) {
            members[2]->match->Need<ChatMessages>().InputSendChatMessage("back again");
            sayAt = time.Seconds() + 5;
        }
        return !heard.empty() && heard.back().Message == "back again";
    }));
}

TEST_F(RoomMatch, EachOrderArrivesOnceWheneverTheLineBreaks) {
    ASSERT_TRUE(PlayUntil(AllAt(50)));
    std::vector<int> sent, arrived;
    constexpr int Round = 40;  // Steps of a quarter of a second. In each round, the break is longer.
    for (int step = 0; step < 5 * Round; ++step) {
        relay.SetCut(step % Round < 4 + 5 * (step / Round));
        if (members[1]->match->Need<Commands>().Send(SetSoldierTarget{.soldierId = 1000 + step}))
            sent.push_back(1000 + step);
        const double next = time.Seconds() + 0.25;
        ASSERT_TRUE(PlayUntil([&] { return time.Seconds() > next; }));
    }
    ASSERT_TRUE(PlayUntil(AllAt(members[1]->Tick() + 100)));
    for (const FrameData& frame : members[2]->match->Record().frames) {
        for (const SyncCommand& command : frame.syncCommands) {
            if (command.message != SetSoldierTarget::Id) continue;
            const int soldier = CommandMessage::FromBytes<SetSoldierTarget>(command.args)->soldierId;
            if (soldier >= 1000) arrived.push_back(soldier);
        }
    }
    EXPECT_EQ(arrived, sent);
}

TEST_F(RoomMatch, GoesOnAfterRestartsOfItsServer) {
    for (const int tick : {100, 250, 400}) {
        ASSERT_TRUE(PlayUntil(AllAt(tick)));
        RestartServer();
    }
    Kill(2);
    Join(2);
    AwaitStart();
    EXPECT_TRUE(PlayUntil(AllAt(500)));
}

// Each player has his own town, which the others do not simulate.
struct BattleInRoom : RoomMatch {
    BattleInRoom() : RoomMatch(2, GameMode::Battle) {}

    // Uses only commands, because a restarted game must repeat everything.
    void Play(Match& match, int tick) override {
        if (tick % 5 == 0) ShortWar::Train(match, size_t(tick));
        if (tick % 10 == 0) ShortWar::PlaceTowers(match, tick / 10);
    }

    void Compare(const RoomMember& member) override {
        StateHash common;
        member.match->Need<BattleManager>().AddToHash(common);
        RoomMatch::Compare(member, common.SharedValue(), hashes);
        RoomMatch::Compare(member, member.match->Hash().FullValue(), townHashes[member.setup.localPlayerId]);
    }

    std::map<int64_t, Hashes> townHashes;  // By player id. A restarted player's town must have the same hashes again.
};

TEST_F(BattleInRoom, ARestartedPlayerHasHisTownAgain) {
    const auto hasTowers = [this] { return members[2]->match->Need<BuildingModel>().GetBuildingList().size() > 1; };
    // Also waits until player 2 has towers, because enemies may have destroyed them all.
    const auto hasTowersAt = [&](int tick) { return [&, tick] { return AllAt(tick)() && hasTowers(); }; };
    ASSERT_TRUE(PlayUntil(hasTowersAt(300)));
    const int known = members[2]->Tick();
    Kill(2);
    ASSERT_TRUE(PlayUntil(AllAt(known + 50)));
    Join(2);
    AwaitStart();
    EXPECT_TRUE(PlayUntil(hasTowersAt(known + 100)));  // Fails if a town differs from the one before the restart.
}

}  // namespace room_match_test
